/*
 * Builds the client state service for tests over plain objects in place of the game manager, the
 * event provider, the session source and the sign-in check. A test alters `running` or a mock,
 * sends updates with `report` or `enter`, and reads the outcome from `clientState`. The updates
 * travel over the bed's bus, and the bed's clock decides when waiting work goes on.
 */
import type { RunningGame } from '@corvantile/common/services/game-manager-service/game-manager-service.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';
import type { testBed } from '@corvantile/testing/test-bed';
import { vi } from 'vitest';
import { TftClientStateServiceImpl } from './client-state-service.impl';

export const TFT: GameLaunchedEvent = { classId: OwGameId.TFT_UNREAL, name: 'tft' };

/** The player, in the lobby of a ranked game. */
export const IN_LOBBY: GameInfoSnapshot = {
  game_flow: { phase: 'Lobby' },
  lobby_info: { queueId: '1100' },
  summoner_info: { player_info: '{"gameName":"Ana","tagLine":"123"}', platform_id: 'EUW1' },
};

/** The client state service, not yet started, over a running game whose provider has this snapshot. */
export function sessionOn(
  { bus, clock, own }: Omit<ReturnType<typeof testBed>, 'heard'>,
  snapshot = IN_LOBBY,
) {
  // One array behind both `provider` and `games`: a test that adds or removes an entry changes
  // what the two of them say.
  const running: RunningGame[] = [TFT];
  const provider = {
    getActiveGameIds: () => running.map(({ classId }) => classId),
    getInfo: vi.fn(async (): Promise<GameInfoSnapshot | undefined> => snapshot),
    hasFeatures: vi.fn((): boolean | undefined => true),
  };
  const games = {
    getRunningGames: () => running,
    getGameRunningInfo: (id: number) => running.find(({ classId }) => classId === id),
    getGameWindowInfo: vi.fn((_id: number): GameWindowInfo | undefined => undefined),
    setInMenus(id: number, isInMenus: boolean) {
      const index = running.findIndex(({ classId }) => classId === id);
      // Puts a new object in the array, since the first entry is the shared `TFT` constant and
      // other tests would see a change to it. The id must be that of a running game.
      running[index] = { ...running[index]!, isInMenus };
    },
  };
  const source = { follow: vi.fn((): Disposable => ({ [Symbol.dispose]: () => {} })) };
  const auth = { isAuthorized: vi.fn(async () => true) };
  const clientState = own(new TftClientStateServiceImpl(games, bus, provider, clock, source));

  /** An info update, named "feature/key". */
  function report(name: string, value: unknown, gameId = TFT.classId): void {
    // "game_flow/phase" becomes the feature "game_flow" and the key "phase"; the name needs its
    // slash.
    const [feature, key] = name.split('/') as [string, string];
    // Text goes out as it is and anything else as JSON, so `{ a: 1 }` arrives as `{"a":1}`.
    const text = typeof value === 'string' ? value : JSON.stringify(value);
    bus.dispatchEvent(DesktopEventBusKeys.GAME_INFO, {
      gameId,
      feature,
      category: feature,
      key,
      value: text,
    });
  }

  /** Reports each phase, and lets the controllers act on it. */
  async function enter(...phases: string[]): Promise<void> {
    for (const phase of phases) {
      report('game_flow/phase', phase);
      await clock.advance(0);
    }
  }

  /** The next sign-in check ends when the answer is called. */
  function delaySignInCheck(): () => Promise<void> {
    const { promise, resolve } = Promise.withResolvers<boolean>();
    // Holds back one check only; later ones answer at once again. States that a signed-in
    // controller queues behind it wait until the returned function is called.
    auth.isAuthorized.mockReturnValueOnce(promise);
    return () => (resolve(true), clock.advance(0));
  }

  return { running, provider, games, auth, clientState, report, enter, delaySignInCheck };
}
