/*
 * Plays whole random evenings against the started app and compares, after every move, what the app
 * shows with what `RandomEvening` expects. The seed decides the moves and whether the evening runs
 * as on a real PC, where the app follows the game's log through `followerOf` instead of its
 * default source. Sign-ins and provider restarts reach the app as events on its bus.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { TftWindowKey } from '@corvantile/game-tft/manifest';
import { OWN_PLAYER } from '@corvantile/stand-ins/tft/data-set/players';
import { expect, test, vi } from 'vitest';
import { LoggedSession } from './client/own-source/logged-session';
import type { SessionSource } from './client/own-source/session-source';
import { eveningBed } from './evening.fixture';
import { RandomEvening, type Sight } from './random-evening.fixture';
import { COMPANION_CLOSE_DELAY_MS } from './windows/windows-controller';

/** More of them with `EVENINGS=200`. */
const EVENINGS = Number(process.env.EVENINGS ?? 6);
const MOVES = 60;

/** Who plays, and each line of the game's log at once, where the app's own source takes a second for every look. */
function followerOf(log: { write(text: string): void }): SessionSource {
  const lines: string[] = [];
  let read = (_line: string) => {};
  vi.spyOn(log, 'write').mockImplementation((line) => {
    // Such a line begins a new run of the game, so the lines of the run before are dropped.
    if (line.startsWith('LogInit')) lines.length = 0;
    lines.push(line);
    read(line);
  });
  return {
    follow(tell) {
      const session = new LoggedSession();
      const { gameName, tagLine, region } = OWN_PLAYER;
      tell([
        { feature: 'summoner_info', key: 'player_info', value: { gameName, tagLine } },
        { feature: 'summoner_info', key: 'region', value: region },
      ]);
      read = (line) => {
        session.read(line);
        tell(session.toItems());
      };
      // Whoever follows late first gets the lines written so far, then each new one as it comes.
      lines.forEach(read);
      // After disposal lines are still collected, only no longer read, so a later `follow` can
      // catch up.
      return { [Symbol.dispose]: () => (read = () => {}) };
    },
  };
}

test.each(Array.from({ length: EVENINGS }, (_, seed) => seed))(
  'in random evening %i, the player always sees what the session says',
  async (seed) => {
    const { startApp, program, log, auth, bus, clock, script } = await eveningBed();
    // Every third seed: of the default six, seeds 2 and 5.
    program.isOnRealPc = seed % 3 === 2;
    const { liveData, preGame, windows } = await startApp(program.isOnRealPc ? followerOf(log) : undefined);
    const evening = new RandomEvening(seed, program, {
      signIn() {
        auth.isAuthorized.mockResolvedValue(true);
        bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: '' });
      },
      signOut() {
        auth.isAuthorized.mockResolvedValue(false);
        bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT);
      },
      restartProvider: () => bus.dispatchEvent(DesktopEventBusKeys.GAME_DATA_AVAILABLE),
    });

    for (let move = 0; move < MOVES; move++) {
      const expected = await evening.move();
      await clock.advance(0);
      // The companion closes with a delay, so the clock must pass it before the windows are looked
      // at.
      await clock.advance(COMPANION_CLOSE_DELAY_MS);
      const { currentQueue, competitors } = preGame.getPreGameData();
      // The match is read from the app only where one is expected; otherwise both sides have
      // undefined there.
      const seen: Sight = {
        hasOverlay: script.inspect().windows.length > 0,
        hasCompanion: windows.isOpened(TftWindowKey.CORV_LC_TFT),
        match: expected.match && {
          queue: currentQueue,
          players: liveData.getPlayers().map(({ playerName }) => playerName),
          champions: liveData.getOwnedChampionSlugs(),
          profiles: competitors?.map(({ info }) => info?.gameName).filter(isDef) ?? [],
        },
      };
      // A failure names the last 20 moves, which show the way into the wrong state.
      expect(seen, evening.moves.slice(-20).join(', ')).toEqual(expected);
    }
  },
);
