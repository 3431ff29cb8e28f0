import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import { expect } from 'vitest';
import { shownOverlay } from '../harness/bridge-listener';
import { untilClientFollowed } from '../harness/lol';
import { playTo, playToEnd, recordFights } from '../harness/lol-clips';
import { inWidget, KEY } from '../harness/lol-overlay';
import { OverlayPlayer } from '../harness/overlay-player';
import type { PageDriver } from '../harness/page-driver';
import type { Story } from '../harness/story';
import { until } from '../harness/until';
import { outage, type Troubles } from './troubles';

const OVERLAY = LolWindowKey.OVERLAY_MAIN_ELECTRON;

/** A widget of each mode, and what it says five minutes into the game. */
const ADVICE = {
  ranked: [WidgetName.PERFORMANCE_TRACKER, '(Tier Avg)'],
  aram: [WidgetName.GOLD_DIFFERENCE, ' K'],
  arena: [WidgetName.ARENA_AUGMENTS_PICK_RATES, 'Most Popular'],
  mayhem: [WidgetName.MAYHEM_AUGMENTS_TIERS, 'Recommended'],
} as const;

export type LolMode = keyof typeof ADVICE;

/**
 * Plays a match from the lobby to the highlights, with the help that is due at each step. `main` is the desktop window.
 */
export async function playLol(
  story: Story,
  main: PageDriver,
  mode: LolMode,
  { during, backends }: Troubles,
): Promise<void> {
  const { match } = story.standIns.lol;
  await match.begin(mode);
  await untilClientFollowed(story);
  await match.advanceTo('finalization');
  await until('the builds', async () =>
    (await main.text('#lc-builds h3'))?.includes(OWN_PLAYER.champion.name),
  );
  await until('a build to import', () => main.text('.build'));

  await match.advanceTo('loading');
  await shownOverlay(story, OVERLAY);
  await playTo(story, match.current.scenes.live);
  if (during) {
    await expectMenuOnTab(story);
    await during(story);
    // The time is read after the trouble, so play goes on from wherever the match stands by then.
    await playTo(story, match.current.time + 1);
  }
  await playTo(story, match.current.scenes['augment-offer']);
  const [widget, text] = ADVICE[mode];
  await expectMenuOnTab(story, (overlay) => overlay.untilShown(inWidget(widget), text));

  // Holds until this function returns or throws, so the post-game page and the return to the lobby
  // fall within the outage. `using` accepts the null of the other cases.
  using _outage = backends === 'fail' ? outage(story) : null;
  const [clip] = await recordFights(story, 1);
  await playToEnd(story);
  await until('the clip', () => main.text(`.clip:has(video[src*="${clip!.id}"])`));
  expect([await main.text('#post-game h2'), await main.text('#pg-errors')]).toEqual(
    backends === 'fail' ? ['Match over', 'NO_DATA_FROM_BE'] : ['Victory', ''],
  );
  await untilOverlayGone(story);
  await match.advanceTo('back-in-lobby');
}

/** The game's program dies, and the player goes back in. */
export async function playerReconnects(story: Story): Promise<void> {
  const { match } = story.standIns.lol;
  await match.dropOut();
  // Without this wait, the old overlay could be taken for the one that comes after the reconnect.
  await untilOverlayGone(story);
  await match.reconnect();
}

/**
 * Tab goes down only when the menu's text is in the page. `meanwhile` runs while the key is held,
 * so it can check widgets that show beside the menu.
 */
async function expectMenuOnTab(story: Story, meanwhile?: (overlay: OverlayPlayer) => Promise<unknown>) {
  const { games } = story.standIns;
  const overlay = new OverlayPlayer(story, OVERLAY, await shownOverlay(story, OVERLAY));
  const menu = inWidget(WidgetName.MAIN_MENU);
  await until('the widgets', () => overlay.page.text(menu));
  await games.keyDown(KEY.TAB);
  await overlay.untilShown(menu);
  await meanwhile?.(overlay);
  await games.keyUp(KEY.TAB);
  await overlay.untilGone(menu);
}

function untilOverlayGone(story: Story): Promise<unknown> {
  return until('the end of the overlay', async () =>
    (await story.windows()).every(({ key }) => key !== OVERLAY),
  );
}
