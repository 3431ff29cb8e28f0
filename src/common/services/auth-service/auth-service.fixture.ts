import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import { TOKEN_PATH } from '@corvantile/stand-ins/sign-in/sign-in-server';
import { onlineBed } from '@corvantile/testing/online-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { expect, onTestFinished } from 'vitest';
import { SecureStoreServiceImpl } from '../store-service/secure-store-service.impl';
import { AuthServiceImpl } from './auth-service.impl';

/**
 * The sign-in service before the stand-in server. Without a port for a loopback server, answers come as links. Every
 * test on this bed also fails when a secret was logged, tracked or announced as an error.
 */
export async function authBed(...ports: number[]) {
  const bed = await onlineBed();
  const { own, bus, clock, env, runtime, heard } = bed;
  const server = bed.standIns.signIn;
  const system = new ScriptedSystem();
  const store = own(new SecureStoreServiceImpl(runtime, clock));
  await store.init();
  const games = { hasRunningGame: () => false };
  const auth = own(new AuthServiceImpl(store, env, bus, runtime, system, clock, games, ports));
  const tracked = trackedEvents();
  const events = {
    signIns: heard(CommonEventBusKeys.SIGN_IN),
    signOuts: heard(CommonEventBusKeys.SIGN_OUT),
    refreshes: heard(CommonEventBusKeys.ON_REFRESH_TOKEN),
    errors: heard(CommonEventBusKeys.AUTH_ERROR),
  };
  onTestFinished(() => {
    const told = loggedText() + JSON.stringify(tracked) + events.errors.join();
    expect([...server.tokens.secrets].filter((secret) => told.includes(secret))).toEqual([]);
  });

  async function consent(choice?: 'decline', returnPath?: string): Promise<URL> {
    await auth.startAuth({ returnPath });
    return answerConsent(runtime.desktop.openedUrls.at(-1)!, choice);
  }

  const tokenRequests = () => server.site.requests(TOKEN_PATH).length;
  const pauses = () => loggedText().match(/failed, waiting/g)?.length ?? 0;

  return {
    ...bed,
    ...events,
    auth,
    games,
    server,
    store,
    system,
    tracked,
    consent,
    tokenRequests,
    /** Gives the access token. */
    async signIn(tokenLifeMs: number): Promise<string> {
      server.tokenLifeMs = tokenLifeMs;
      return (await auth.finishAuth(await consent()))!.access_token;
    },
    /** Starts a token request that will fail, and lets the time between its three tries pass. */
    async throughAllTries<Result>(start: () => Promise<Result>): Promise<Result> {
      const before = pauses();
      const result = start();
      result.catch(() => {});
      for (const tries of [1, 2]) {
        await expect.poll(pauses, { timeout: 10_000 }).toBe(before + tries);
        await clock.advance(tries * 2000);
      }
      return result;
    },
    /** Starts a token request whose answer the server holds back until the function that this gives is called. */
    async holdingAnswer(start: () => unknown): Promise<() => void> {
      const { promise, resolve } = Promise.withResolvers<void>();
      const before = tokenRequests();
      server.site.misbehave({ lateUntil: promise }, TOKEN_PATH);
      await start();
      await expect.poll(tokenRequests, { timeout: 10_000 }).toBe(before + 1);
      server.site.behave();
      return resolve;
    },
  };
}
