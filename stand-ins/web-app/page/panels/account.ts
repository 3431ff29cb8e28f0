/*
 * Shows who is signed in and offers the matching buttons. The token comes from the desktop when
 * the card is filled; with it the account is loaded from the backend, handed back to the desktop
 * and matched with the analytics identity. A sign-out event takes the same display path with null
 * in place of a token.
 */
import type { AccountData } from '@corvantile/corv-shared/common/types/desktop/account.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { addresses, askBackend } from '../backend';
import { bridge, globals } from '../bridge';
import type { Card, Panel } from '../panel';

const ACCOUNT_QUERY = 'query WebAppAccount { account { uid login email settings { key value } } }';

/** As the real web app does: loads the account with the desktop's token, and hands it to the desktop. */
async function loadAccount(token: string): Promise<AccountData> {
  const { account } = await askBackend<{ account: AccountData & { uid: string } }>(
    'account',
    ACCOUNT_QUERY,
    token,
  );
  await bridge.setAccountSettings(account);
  // Identifies just when the id differs, so loading the page again for the same user does not
  // repeat it.
  if ((await globals.__MIXPANEL__.getDistinctId()) !== account.uid)
    await globals.__MIXPANEL__.identify(account.uid);
  return account;
}

/** Gives the function that offers the buttons of a signed-in or a signed-out user. */
function addButtons(card: Card): (isSignedIn: boolean) => void {
  const signIn = card.button('sign-in', 'Sign in', () => bridge.startAuth({ returnPath: '/welcome' }));
  const signOut = card.button('sign-out', 'Sign out', () => bridge.signOut());
  const openAccount = card.button('open-account', 'Account in the browser', async () =>
    bridge.openURLInDefaultBrowser(`${(await addresses).signInSite}/account`),
  );
  // All three stay hidden until it is known whether there is a token.
  signIn.hidden = signOut.hidden = openAccount.hidden = true;
  return (isSignedIn) => {
    signIn.hidden = isSignedIn;
    signOut.hidden = openAccount.hidden = !isSignedIn;
  };
}

export const panel: Panel = {
  title: 'Account',
  order: 10,
  fill(card) {
    const showLogin = card.fact('account-login', 'Signed in as', '…');
    const showGroup = card.fact('ab-group', 'A/B group');
    const offerButtons = addButtons(card);
    const showUser = async (token: string | null) => {
      // The buttons change before the account is loaded, so a user whose account fails to load can
      // still sign out.
      offerButtons(Boolean(token));
      showLogin(token ? (await loadAccount(token)).login : 'nobody');
    };

    // Rejecting inside `attempt` is what puts the message into the card, since `attempt` writes
    // whatever it catches there.
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.AUTH_ERROR, (error) =>
      card.attempt(() => Promise.reject(getErrorMessage(error))),
    );
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.SIGN_OUT, async () => {
      await showUser(null);
      // Drops the analytics identity that `loadAccount` may have set, so later events do not count
      // for the user who left.
      await globals.__MIXPANEL__.reset();
    });
    // Not waited for: the other cards are ready whatever the network does.
    void card.attempt(async () => {
      showGroup(await bridge.getAbTestKey());
      // A missing token becomes null, which `showUser` shows as 'nobody' along with the sign-in
      // button.
      await showUser((await bridge.windowInitialize(null, globals.__WINDOW_TYPE__ ?? '')).token ?? null);
    });
  },
};
