/*
 * Registers three root fields over one account object and returns that same object, so a mutation
 * shows in later answers and to whoever holds the result.
 */
import { PLAYER } from '../sign-in/sign-in-server';
import type { Tokens } from '../sign-in/tokens';
import { type GraphqlBackends, requireSignIn } from './graphql-backends';

/** Gives the account, which changes with the mutations that it is sent. */
export function serveAccount(backends: GraphqlBackends, tokens: Tokens) {
  // The spread makes a copy, so assigning changes to the account leaves PLAYER's own fields alone.
  const account = { ...PLAYER, settings: [] as { key: string; value?: string }[] };
  backends.resolve('account', {
    account(_, caller) {
      requireSignIn(caller);
      return account;
    },
    redirectToken(_, caller) {
      requireSignIn(caller);
      return { token: tokens.issue('redirect') };
    },
    updateAccountInfo(changes: Partial<typeof account>, caller) {
      requireSignIn(caller);
      return Object.assign(account, changes);
    },
  });
  return account;
}
