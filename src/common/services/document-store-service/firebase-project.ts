import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { ALL_DAY, TryAgain } from '@corvantile/framework/time/try-again';
import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, initializeAuth, signInWithCustomToken } from 'firebase/auth';
import { doc, initializeFirestore, onSnapshot, setLogLevel, terminate } from 'firebase/firestore';
import type { EnvConfig } from '../env-service/env-config';
import type { DocumentData } from './document-store-service.types';
import { asStoreClient } from './silent-connections';
import type { ConnectionDetails } from './watched-document';

// The client reconnects by itself, and would print every failed attempt to the console.
setLogLevel('silent');

/** A watch that ends later had been well. */
const SOUND_AFTER_MS = MINUTE;

export type Project = ReturnType<typeof openProject>;

/** The client of one database. This file is heavy: import it only once a document is to be watched. */
export function openProject(
  name: string,
  details: ConnectionDetails,
  config: EnvConfig,
  clock: Pick<Clock, 'after' | 'monotonic'>,
) {
  const app = initializeApp({ apiKey: details.web_api_key, projectId: details.project_id }, name);
  const auth = initializeAuth(app);
  const address = config.documentStoreUrl ? new URL(config.documentStoreUrl) : undefined;
  const settings = address && { host: address.host, ssl: address.protocol === 'https:' };
  const openStore = () => initializeFirestore(app, settings ?? {}, details.database_id);
  let store = openStore();
  let proxy = process.env.grpc_proxy;
  const watches = new Set<{ begin(): void; end(): void; tryAgain: Disposable }>();
  if (config.documentStoreAuthUrl)
    connectAuthEmulator(auth, config.documentStoreAuthUrl, { disableWarnings: true });

  return {
    apiKey: details.web_api_key,
    /** Gives the user's id. */
    signIn: async (token: string) => (await signInWithCustomToken(auth, token)).user.uid,
    watch: (
      target: ConnectionDetails,
      onData: (data: DocumentData) => void,
      onError: (error: Error) => void,
    ) => {
      const tryAgain = new TryAgain(clock, ALL_DAY);
      const watch = {
        tryAgain,
        end: () => {},
        begin() {
          tryAgain.hold();
          const begunAt = clock.monotonic();
          const watched = doc(store, target.collection_id, target.document_id);
          this.end = onSnapshot(
            watched,
            (snapshot) => onData(snapshot.data()),
            (error) => {
              onError(error);
              if (clock.monotonic() - begunAt > SOUND_AFTER_MS) tryAgain.reset();
              // The client reports nothing more of a watch with an error, as for a quota that is used up.
              tryAgain.later(() => asStoreClient(() => this.begin()));
            },
          );
        },
      };
      watch.begin();
      watches.add(watch);
      return () => {
        watches.delete(watch);
        watch.end();
        dispose(tryAgain);
      };
    },
    /** gRPC looks for its proxy only when a client is made, so each change takes a new one. */
    followProxy: async () => {
      if (proxy === process.env.grpc_proxy) return;
      proxy = process.env.grpc_proxy;
      for (const watch of watches) watch.end();
      const closed = terminate(store);
      store = openStore();
      for (const watch of watches) watch.begin();
      await closed;
    },
    // The client's own pick of gRPC spins for ever when it is closed as a call begins: see `overrides` in package.json.
    close: () => {
      for (const { tryAgain } of watches) dispose(tryAgain);
      return deleteApp(app);
    },
  };
}
