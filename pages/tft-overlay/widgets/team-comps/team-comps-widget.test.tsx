/*
 * Renders the widget with canned service answers, then checks the screen and the reported events
 * after clicks and bus messages. All tests but the one on tier order go through `drawWidget`,
 * which returns helpers for settings changes and notifications; `click`, `tabs` and `sections`
 * work on the screen by role. The order of steps matters, since each click or message starts from
 * the view that the previous one left.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { DEFAULT_GAME_SET } from '@corvantile/game-tft/types/game-set';
import {
  COMPOSITIONS_STATS,
  DYNAMIC_DATA,
  enrichedSet,
  STATIC_DATA,
} from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { act, fireEvent, screen } from '@testing-library/react';
import { describe, expect, test, vi } from 'vitest';
import { type Answers, renderInOverlay } from '../../overlay-page.fixture';
import { orderMetaCompositions } from './meta-list';
import { TeamCompsWidget } from './team-comps-widget';

const VANGUARD = DYNAMIC_DATA.compositionsDictBySlug!['moonblade-vanguard']!;
const STATS = COMPOSITIONS_STATS[0]!;

/**
 * The defaults switch the panel on and supply one display and the set's data. `answers` is spread
 * last and replaces whole answers by key, so nothing inside an answer is merged.
 */
async function drawWidget(slug: string | null, answers?: Answers) {
  const page = await renderInOverlay(<TeamCompsWidget />, {
    'settingsService.getWidgetsVisibilitySettings': { isTeamCompPanelShown: true },
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: slug },
    'staticDataService.getStaticData': STATIC_DATA,
    'dataService.getDynamicData': DYNAMIC_DATA,
    'displayService.getData': { displaysCount: 1 },
    ...answers,
  });
  return {
    ...page,
    choose: (next: string) =>
      page.send(Event.TFT_COMMON_SETTINGS_CHANGED, { selectedTeamCompositionSlug: next }),
    show: (isShown: boolean) =>
      page.send(Event.TFT_VISIBILITY_SETTINGS_CHANGED, { isTeamCompPanelShown: isShown } as never),
    notify: () => page.send(Event.TFT_NOTIFICATION_RECOMMENDATION_REQUESTED, null),
    reported: (event: RegExp) => page.tracked.filter(([name]) => event.test(name)),
  };
}

/**
 * Files one statistics record under the slug `stats`, which the tests then pass to `drawWidget` as
 * the chosen one. `more` overrides single fields of the record.
 */
const withStats = (more?: object): Answers => ({
  'currentSummonerSpecificDataService.getMetricsData': {
    compositionsStatsDict: { stats: { ...STATS, ...more } },
  },
});

/**
 * The async `act` lets updates reach the screen before the next step. `getByRole` throws unless
 * exactly one element matches, so each click also asserts that its target is there.
 */
const click = (name: string | RegExp, role = 'button') =>
  act(async () => fireEvent.click(screen.getByRole(role, { name })));
const tabs = () => screen.queryAllByRole('tab').map((tab) => tab.textContent);
const sections = () => screen.queryAllByRole('region').map((section) => section.getAttribute('aria-label'));

test.for<[string, Answers]>([
  ['compositions', { 'dataService.getDynamicData': { metaCompositions: [] } }],
  ['displays', { 'displayService.getData': undefined }],
  ['a set', { 'dataService.getGameSet': null }],
])('without %s the widget draws nothing', async ([, answers]) => {
  expect((await drawWidget(null, answers)).container.innerHTML).toBe('');
});

// The null tier joins as an empty string, hence the double space. From S, m, null, A, M the
// anniversary queue brings m and M to the front and keeps the rest in order; the ranked queue
// moves nothing.
test.for([
  ['TFT_FIVE_YEAR_ANNIVERSARY', 'm M S  A'],
  ['RANKED_TFT', 'S m  A M'],
])('in %s the tiers stand as "%s"', ([queue, order]) => {
  const list = ['S', 'm', null, 'A', 'M'].map((tier) => ({ tier }));
  expect(
    orderMetaCompositions(list, queue)
      .map(({ tier }) => tier)
      .join(' '),
  ).toBe(order);
});

describe('the bar', () => {
  test('shows ten champions at most, and ticks off those that the player has', async () => {
    // The second and the twelfth champion are owned, but the twelfth lies beyond the ten shown, so
    // one tick is left. `getByLabelText` would throw on two.
    const champions = STATIC_DATA.connectedChampions!.slice(0, 12);
    const { container, send } = await drawWidget('stats', withStats({ champions }));
    await send(Event.TFT_OWNED_CHAMPIONS_CHANGED, [champions[1]!.slug, champions[11]!.slug]);
    expect(container.querySelectorAll('[data-champion]')).toHaveLength(10);
    expect(screen.getByLabelText('Owned').closest('[data-champion]')?.getAttribute('data-champion')).toBe(
      champions[1]!.slug,
    );
  });

  // In the second row the list replaces the detail without an `info closed`, and Information then
  // closes the list instead of opening the detail. A slug that the data lacks makes Information
  // open the list; with no slug it reports nothing.
  test.for([
    [VANGUARD.slug!, 'Information,Information', 'info opened,info closed'],
    [VANGUARD.slug!, 'Information,Team Comps,Information', 'info opened,selection opened,selection closed'],
    ['of-another-set', 'Information,Team Comps', 'selection opened,selection closed'],
    [
      null,
      'Find a team composition,Find a team composition,Information',
      'selection opened,selection closed',
    ],
  ] as const)('with %s chosen, answers %s with %s', async ([slug, buttons, events]) => {
    const { reported } = await drawWidget(slug);
    for (const button of buttons.split(',')) await click(button);
    expect(
      reported(/^Team comps /)
        .map(([name]) => name.slice('Team comps '.length))
        .join(),
    ).toBe(events);
    expect(tabs()).toEqual([]);
  });
});

describe('a guide', () => {
  test('stays at its stage for another composition, and has no tab for a stage that was left out', async () => {
    const { choose } = await drawWidget(VANGUARD.slug!);
    await click('Information');
    await click('Mid Game', 'tab');
    await choose('full-moon');
    expect(sections()).toEqual(['Mid game plan']);
    await choose('deep-roots');
    expect([tabs(), sections()]).toEqual([['Late Game'], []]);
  });

  // `upgrades` are the sections that depend on the set, so the extended guide has 4 + 1 + 2 = 7
  // sections in the first row and eight in `set15`. Another stage and back folds it to the first
  // four.
  test.for([
    [DEFAULT_GAME_SET, ['augments recommendations'], 'Anomalies'],
    ['set15', ['augments recommendations', 'Power Ups'], 'Tier 2'],
  ] as const)('in %s has more to show, until another stage was looked at', async ([set, upgrades, tag]) => {
    await drawWidget(VANGUARD.slug!, { 'dataService.getDynamicData': enrichedSet(set).dynamicData });
    await click('Information');
    const first = ['formation', 'full synergy list', 'carousel priority', 'alternative items'];
    await click('show more');
    expect(sections()).toEqual([...first, ...upgrades, 'general info', 'alternative champions']);
    screen.getByText(tag);
    await click('Early Game', 'tab');
    await click('Late Game', 'tab');
    expect(sections()).toEqual(first);
  });

  test.for([1, 2])('opens in full only on a second display: %i', async (displaysCount) => {
    const { eventBus } = await drawWidget(VANGUARD.slug!, { 'displayService.getData': { displaysCount } });
    const sent = vi.spyOn(eventBus, 'dispatchEvent');
    await click('Information');
    // `queryAllByText` lets the loop pass without a button, so the one-display case reaches its
    // assertion that no event was sent.
    for (const button of screen.queryAllByText('Open full guide')) fireEvent.click(button);
    expect(sent.mock.calls).toEqual(displaysCount > 1 ? [[Event.TFT_GUIDE_SELECTED]] : []);
  });
});

describe('a composition of the statistics', () => {
  const board = (averagePlace: number) => [{ averagePlace, champions: [] }];

  test.for([
    [8, '3.80', '3.90'],
    [9, '3.90', '3.80'],
  ] as const)('with %i champions opens on the boards of that level', async ([count, shown, hidden]) => {
    const champions = STATIC_DATA.connectedChampions!.slice(0, count);
    // Both levels have a board, so the number of champions decides: eight must show 3.80 from
    // `level8` and not 3.90.
    const detailedInformation = { level8: board(3.8), level9: board(3.9) };
    const { container } = await drawWidget('stats', withStats({ champions, detailedInformation }));
    await click('Information');
    await click('show more');
    expect(container.textContent).toContain(`Avg. place${shown}`);
    expect(container.textContent).not.toContain(`Avg. place${hidden}`);
  });

  test('shows only the synergies that give a bonus, and without boards has nothing more', async () => {
    // The thresholds are 2, 4 and 6. Counts 0 and 1 reach none and get no plate, 5 has passed 4
    // and is silver, and 6 is gold in its headliner form.
    const bonuses = [2, 4, 6].map((needed, step) => ({ needed, color: ['bronze', 'silver', 'gold'][step] }));
    const synergies = [0, 1, 5, 6].map((count) => ({
      count,
      isHeadlinerSynergy: count === 6,
      synergies: { slug: `of-${count}`, bonuses },
    }));
    await drawWidget('stats', withStats({ synergies, detailedInformation: null }));
    await click('Information');
    const plates = screen.getByRole('region', { name: 'full synergy list' }).querySelectorAll('img');
    expect([...plates].map(({ src }) => src.split('/').at(-1))).toEqual(['SILVER.png', 'GOLD_headliner.png']);
    expect(screen.queryByText('show more')).toBeNull();
  });
});

const RECOMMENDATION_TABS = ['By Champions', expect.stringContaining('By Augments')];

test('a notification opens new recommendations, which then come back with the list until the widget is hidden', async () => {
  const { notify, show, send, reported, writes } = await drawWidget(VANGUARD.slug!);
  const openings = () => reported(/recommend comp opened/).map(([, props]) => props);
  await send(Event.TFT_ROUND_REACHED, '2-2');
  await click('Information');
  await notify();
  expect(tabs()).not.toContain('Late Game');
  await click('Team Comps');
  await click('Team Comps');
  await notify();
  // `toMatchObject` compares the array's length too, so exactly three openings are expected. The
  // second comes from closing and reopening the list, the third from a notification while it is
  // open.
  expect(openings()).toMatchObject([
    { 'Entry point': 'Notification', 'Game round': '2-2', 'Selected team comp id': VANGUARD.id },
    { 'Entry point': 'Menu reopen' },
    { 'Entry point': 'Notification' },
  ]);

  await show(false);
  await show(true);
  expect(tabs()).toEqual([]);
  await click('Team Comps');
  await click('Filter');
  await notify();
  expect([openings().length, tabs()]).toEqual([4, RECOMMENDATION_TABS]);

  // A notification to a hidden widget makes it ask the settings service to show the panel.
  // `show(true)` then plays the service's reply, and the recommendations requested meanwhile must
  // still open.
  await show(false);
  await notify();
  expect(writes()).toEqual([['setIsTeamCompPanelShown', true]]);
  await show(true);
  expect([openings().length, tabs()]).toEqual([5, RECOMMENDATION_TABS]);
});

test("the list's tab outlasts the widget's hiding", async () => {
  const { show } = await drawWidget(null);
  await click('Team Comps');
  await click('Community Comps', 'tab');
  await show(false);
  await show(true);
  // Hiding closes the list, so it has to be opened again before its remembered tab can be read.
  await click('Team Comps');
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Community Comps');
});
