import {
  COMPOSITIONS_STATS,
  DYNAMIC_DATA,
  STATIC_DATA,
} from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { act, fireEvent, screen } from '@testing-library/react';
import { type Answers, renderInOverlay } from '../../../overlay-page.fixture';
import { TeamCompsWidget } from '../team-comps-widget';

/** The team comps widget with the invented set, and its list open. */
export async function openList(answers?: Answers) {
  const page = await renderInOverlay(<TeamCompsWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { isTeamCompPanelShown: true },
    'displayService.getData': { displaysCount: 1 },
    'staticDataService.getStaticData': STATIC_DATA,
    'dataService.getDynamicData': DYNAMIC_DATA,
    'currentSummonerSpecificDataService.getMetricsData': { compositionsStats: COMPOSITIONS_STATS },
    ...answers,
  });
  await press('Team Comps');
  return {
    ...page,
    /** The properties of each analytics event of that name. */
    reports: (name: string) => page.tracked.filter(([event]) => event === name).map(([, props]) => props),
  };
}

export const click = (element: Element) => act(async () => void fireEvent.click(element));

/** Clicks buttons and tabs by their words, or icons by their name. */
export async function press(...names: string[]): Promise<void> {
  for (const name of names)
    await click(screen.queryAllByText(name).at(-1) ?? document.querySelector(`[aria-label="${name}"]`)!);
}

export const cards = () => [...document.querySelectorAll<HTMLElement>('[data-comp]')];
export const shownSlugs = () => cards().map((card) => card.dataset.comp);
