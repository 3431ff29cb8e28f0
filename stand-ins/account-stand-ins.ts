/*
 * Starts the sign-in server first, because the GraphQL backends and the document store take its
 * tokens, then builds the account and the notification source on top of these. The flag proxy and
 * the analytics collector need only the context. Each start waits for the one before it, and the
 * caller gets all the handles in one object.
 */
import { startAnalyticsCollector } from './analytics-collector/analytics-collector';
import { serveAccount } from './backends/account-backend';
import { GraphqlBackends } from './backends/graphql-backends';
import { NotificationSource } from './backends/notification-source';
import { startDocumentStore } from './document-store/document-store';
import { startFlagProxy } from './flag-proxy/flag-proxy';
import type { StandInContext } from './kit/stand-in-context';
import { SignInServer } from './sign-in/sign-in-server';

/** Sign-in, and the services that know the user. */
export async function startAccountStandIns(context: StandInContext) {
  const signIn = await SignInServer.start(context);
  const backends = await GraphqlBackends.start(context, signIn.tokens);
  const documentStore = await startDocumentStore(context, signIn.tokens);
  return {
    signIn,
    backends,
    account: serveAccount(backends, signIn.tokens),
    documentStore,
    notifications: new NotificationSource(backends, documentStore),
    flagProxy: await startFlagProxy(context),
    analytics: await startAnalyticsCollector(context),
  };
}
