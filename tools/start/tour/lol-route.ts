/*
 * Turns a scripted League match into the stops of a tour. Stops move the match forward and, where
 * needed, wait for the app to catch up. The tour reaches them in order, even those it does not
 * dwell on, so a stop can build on the ones before it. Two values pass between stops this way: the
 * count of recordings before the game, and the time of the triple kill.
 */
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import type { Moment } from '@corvantile/stand-ins/lol/match/scripted-match';
import { importUsualBuild, untilClientFollowed } from '../../../e2e/harness/lol';
import { temporaryRecords } from '../../../e2e/harness/lol-clips';
import { KEY } from '../../../e2e/harness/lol-overlay';
import type { Stage } from '../../../e2e/harness/stage';
import { until } from '../../../e2e/harness/until';
import type { Route, Stop } from './route.ts';

export function lolRoute(stage: Stage): Route {
  const { games, lol, captureHelpers } = stage.standIns;
  const { match, client } = lol;
  // The journal can still hold starts from an earlier match, so First blood waits for more than
  // this count and not just for one start.
  let startsBefore = 0;
  let tripleKillAt = 0;
  const captureStarts = () =>
    captureHelpers.journal('server').filter(({ what }) => what.startsWith('START|')).length;

  /** The app asks the game once a second, and never learns of a moment that passes in between. */
  async function playTo(moment: Moment): Promise<void> {
    await match.advanceTo(moment);
    await until('the live data', async () => {
      const { gameData } = await stage.callService<LiveGameState>('lol-live-game-data-service', 'getState');
      // With the match at 200, an app that stands at 198.9 is still waited for, and one at 199.5
      // passes. The difference is absolute, so a later time left over from an earlier match does
      // not pass either.
      return Math.abs(gameData.gameTime - match.current.time) < 1;
    });
  }

  const closePanels = () => stage.callService('lol-overlay-bridge-service', 'unsetAllWidgetToggle');
  // Tab goes down in reach and up in leave, so it is held for as long as the stop lasts. The tour
  // calls leave even when another walk has overtaken this one, which keeps the key from staying
  // down.
  const panel = (key: 'Q' | 'W' | 'E', name: string, shows: string): Stop => ({
    name,
    caption: `Tab + ${key} shows ${shows}. The tour holds the keys for you.`,
    async reach() {
      // The person may have opened it already, and the key would close it.
      await closePanels();
      await games.keyDown(KEY.TAB);
      await games.pressKeys(KEY[key]);
    },
    seconds: 5,
    async leave() {
      await closePanels();
      await games.keyUp(KEY.TAB);
    },
  });

  const stops: Stop[] = [
    {
      name: 'Lobby',
      caption: 'The League client starts, and the app notices it.',
      async reach() {
        await match.begin('ranked');
        await untilClientFollowed(stage);
        await match.advanceTo('search');
        await stage.mainWindow('/lol');
      },
      seconds: 3,
    },
    {
      name: 'Champion select',
      caption: 'The live companion scouts your team while it bans and picks.',
      // Plain advanceTo, since playTo would wait for the clock of a running game.
      reach: () => match.advanceTo('picks'),
      seconds: 5,
    },
    {
      name: 'Build',
      caption: 'You have locked in. A click on a build writes it into the client.',
      async reach() {
        await match.advanceTo('finalization');
        await importUsualBuild(stage);
      },
      seconds: 5,
    },
    {
      name: 'Loading',
      caption: 'The game gets its window, and the overlay greets you there.',
      async reach() {
        // Counted before the game loads, so that a recording that starts with the game comes on
        // top of the count.
        startsBefore = captureStarts();
        await match.advanceTo('loading');
        await stage.window(LolWindowKey.OVERLAY_MAIN_ELECTRON);
      },
      seconds: 7,
    },
    {
      name: 'First blood',
      caption: 'You take first blood, and the app records it.',
      async reach() {
        await playTo('live');
        // The recording has to run before the match leaps to 3:21, or it would miss the kill.
        await until('the recording', () => captureStarts() > startsBefore);
        await playTo('3:21');
      },
      seconds: 6,
    },
    {
      name: 'Lane',
      caption: "Try it: hold Tab in the game's window, then point, click and drag.",
      reach: () => playTo('lane'),
      seconds: 12,
    },
    panel('Q', 'Players', 'all ten players'),
    panel('W', 'Game overview', 'the gold and the items of both teams'),
    panel('E', 'Matchup', 'how to play your lane'),
    {
      name: 'Triple kill',
      caption: 'A triple kill. Ten quiet seconds later, the fight is saved as a clip.',
      async reach() {
        // A clip reads the stage of the game from the last state before it.
        await playTo('16:05');
        await playTo('16:19');
        tripleKillAt = match.current.time;
      },
      seconds: 24,
      isNeverSkipped: true,
    },
    {
      name: 'Highlights',
      caption: 'Victory. Here are the result and your best fights.',
      async reach() {
        // A clip that ended before the triple kill belongs to another fight and does not count.
        const hasClip = async () =>
          (await temporaryRecords(stage)).some(({ endTime }) => endTime >= tripleKillAt);
        // The match goes on to victory only once the clip exists. A jump straight to this stop
        // works too: the triple kill still gets its 24 seconds on the way, and the clip needs the
        // quiet part of them.
        await until('the clip of the triple kill', hasClip);
        await playTo('victory');
        await match.advanceTo('end-of-game');
      },
      seconds: 6,
    },
  ];

  return {
    stops,
    tick: () => match.advance(1),
    async quit() {
      // Also runs before any match has begun, when there is no scene to wind up. A game that has
      // started is first taken back to the lobby, and the maximum keeps the match from going
      // backwards: with the lobby at 2000, a match at 1500 moves to 2000, and one at 2100 stays
      // there.
      match.pause();
      if (match.scene && match.current.time >= match.current.scenes['game-start'])
        await match.advanceTo(Math.max(match.current.time, match.current.scenes['back-in-lobby']));
      if (client.isRunning) await client.quit();
    },
  };
}
