import { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';
import type { ScriptedGame } from '@corvantile/corv-shared/desktop/types/game-script';
import { gameFilesIn } from '@corvantile/platform/system/game-files';
import type { ClientOptions } from '@corvantile/stand-ins/lol/client/game-client';
import { installLolGame } from '@corvantile/stand-ins/lol/lol-game';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, vi } from 'vitest';
import { extractLcuCredentials } from './credentials/lcu-credentials';
import { LcuApiServiceImpl } from './rest/lcu-api-service.impl';
import { LcuSocketServiceImpl } from './socket/lcu-socket-service.impl';

/** Waits for what comes over the wire, however busy the machine is. */
export const eventually = <T>(check: () => T) => vi.waitFor(check, { timeout: 20_000, interval: 5 });

/** The real link and the stand-in game, with real TLS between them. */
export function clientLinkBed() {
  const bed = testBed();
  const { own, bus, clock } = bed;
  // A request that is cut off while its connection is made ends a moment after everything else. The test bed tells of
  // one that doesn't.
  const lastTimers = () => eventually(() => expect(clock.pendingTimers).toBe(0)).catch(() => {});
  own({ [Symbol.asyncDispose]: lastTimers });
  const processes = new Map<number, ScriptedGame>();
  const game = installLolGame(
    { env: {}, owned: own(new AsyncDisposableStack()) },
    {
      launchGame: async (process) => void processes.set(process.classId, process),
      exitGame: async (classId) => void processes.delete(classId),
    },
  );
  const gameFiles = gameFilesIn(game.folder.drives);
  const agent = own(new LocalApiAgent(game.client.root.certificate));
  const api = own(new LcuApiServiceImpl(agent, clock));
  const socket = own(new LcuSocketServiceImpl(bus, api, agent, clock));

  /** Starts the client and hands its credentials to the REST service. */
  async function startClient(options?: ClientOptions): Promise<LocalApiCredentials> {
    await game.client.start(options);
    const { path, commandLine } = [...processes.values()].at(-1)!;
    const credentials = (await extractLcuCredentials(gameFiles, path, commandLine))!;
    api.setConnectionInfo(credentials);
    return credentials;
  }

  return {
    ...bed,
    ...game,
    processes,
    gameFiles,
    agent,
    api,
    socket,
    startClient,

    /** The same, and waits until the socket is followed. */
    async connect(options?: ClientOptions): Promise<void> {
      socket.start(await startClient(options));
      await eventually(() => expect(game.client.server.subscriberCount).toBe(1));
    },

    /** Skips the pauses between the tries of a call. */
    async throughRetries<T>(call: Promise<T>): Promise<T> {
      let isDone = false;
      void call.finally(() => (isDone = true));
      for (let pauses = 0; ; pauses++) {
        await eventually(() =>
          expect(isDone || loggedText().split('Will retry in').length > pauses + 1).toBe(true),
        );
        if (isDone) return call;
        await clock.advance(1000);
      }
    },
  };
}
