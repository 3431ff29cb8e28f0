import { LcuHttpsAgent } from '@corvantile/common/core/local-api/lcu-https-agent';
import { GameEventServiceImpl } from '@corvantile/common/services/game-event-service/game-event-service.impl';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import { DEFAULT_GAME_SET, type GameSet } from '@corvantile/game-tft/types/game-set';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { gameFilesIn } from '@corvantile/platform/system/game-files';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { CertificateRoot } from '@corvantile/stand-ins/kit/certificates';
import { AUGMENTS } from '@corvantile/stand-ins/tft/data-set/augments';
import { CHAMPIONS } from '@corvantile/stand-ins/tft/data-set/champions';
import { installTftGame } from '@corvantile/stand-ins/tft/tft-game';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { vi } from 'vitest';
import { TftClientStateServiceImpl } from './client/client-state-service.impl';
import { TftLauncherControllerImpl } from './client/launcher-controller';
import { LogAndLauncher } from './client/own-source/log-and-launcher';
import {
  type LiveCompanionServices,
  TftLiveCompanionControllerImpl,
} from './live-companion/live-companion-controller';
import { TftLiveDataControllerImpl } from './live-data/live-data-controller';
import { TftLiveGameDataServiceImpl } from './live-data/live-game-data-service.impl';

const byGameName = <Entry>(records: readonly { riotapi: string; slug: string }[]) =>
  Object.fromEntries(records.map((record) => [record.riotapi, record as Entry]));

const SET = {
  championsDictByRiotApi: byGameName<TftConnectedChampion>(CHAMPIONS),
  hextechAugmentsDictByRiotApi: byGameName<TftAugment>(AUGMENTS),
};

/** The scripted match, and the module's own launcher, session, live data and companion over the real provider. */
export function eveningBed() {
  const bed = testBed();
  const { bus, clock, own } = bed;
  const platform = new ScriptedOverlayPlatform(new ScriptedRuntime(), clock);
  const { script } = platform;
  const drives = tempFolder();
  const root = new CertificateRoot('Stand-in game root');
  const tft = installTftGame(
    { owned: own(new AsyncDisposableStack()) },
    {
      launchGame: async (game) => script.launchGame(game),
      exitGame: async (classId) => script.exitGame(classId),
      sendInfo: async (update) => script.sendInfo(update),
      sendEvent: async (event) => script.sendEvent(event),
    },
    drives,
  );
  const { match } = tft;
  const auth = { isAuthorized: vi.fn(async () => true) };
  /** The names in each request for profiles. */
  const scouted: string[][] = [];

  async function startApp() {
    const provider = own(new GameEventServiceImpl(bus, platform, new ScriptedSystem(), clock));
    const games = {
      getRunningGames: () => provider.getActiveGameIds().map((classId) => ({ classId, name: '' })),
      setInMenus: vi.fn(),
    };
    const agent = new LcuHttpsAgent(root.certificate);
    const source = own(new LogAndLauncher(agent, clock, gameFilesIn(drives)));
    const clientState = own(new TftClientStateServiceImpl(games, bus, provider, clock, source));
    const liveData = own(new TftLiveGameDataServiceImpl(bus, SET, provider, clock));
    const companion = new TftLiveCompanionControllerImpl(bus, {
      clientState,
      auth,
      liveData,
      data: { getGameSet: (): GameSet => DEFAULT_GAME_SET, getGameVersion: () => null },
      preGame: {
        reset: vi.fn(),
        setCurrentSummoner: vi.fn(),
        fetchData: async (summoners) =>
          void scouted.push(summoners.map(({ riotId }) => riotId!.split('#')[0]!)),
      },
      histories: { reset: vi.fn() },
      metrics: { start: vi.fn(), stop: vi.fn() },
      settings: { get: () => true } as LiveCompanionServices['settings'],
      bridge: { tftLcAsSeparateWindowEnabled: () => false, getTftCurrentDefaultSet: () => null },
      analytics: { matchStarted: vi.fn() },
    });
    const launcher = own(
      new TftLauncherControllerImpl(bus, clock, provider, clientState, [
        ['companion', own(companion)],
        ['live data', own(new TftLiveDataControllerImpl(bus, liveData))],
      ]),
    );
    await launcher.run();
    platform.makeReady();
    await clock.advance(0);
    return { liveData, clientState, games };
  }

  /** Moves the match, and lets the app act on it. */
  async function play(...moments: Parameters<typeof match.advanceTo>[0][]): Promise<void> {
    for (const moment of moments) {
      if (moment === 'menu') await match.begin();
      else await match.advanceTo(moment);
      await clock.advance(0);
    }
  }

  return { ...bed, ...tft, root, auth, scouted, startApp, play };
}
