import type { AccountData } from '@corvantile/corv-shared/common/types/desktop/account.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { addresses, askBackend } from '../backend';
import { bridge, globals } from '../bridge';
import type { Card, Panel } from '../panel';

const ACCOUNT_QUERY = 'query WebAppAccount { account { uid login email settings { key value } } }';

/** As the real web app does: loads the account with the desktop's token, and hands it to the desktop. */
async function loadAccount(token: string): Promise<AccountData> {
  const { account } = await askBackend<{ account: AccountData & { uid: string } }>(ACCOUNT_QUERY, token);
  await bridge.setAccountSettings(account);
  if ((await globals.__MIXPANEL__.getDistinctId()) !== account.uid)
    await globals.__MIXPANEL__.identify(account.uid);
  return account;
}

/** Gives the function that shows a user, or nobody. */
function showUser(card: Card): (account: AccountData | null) => void {
  const showLogin = card.fact('account-login', 'Signed in as', '…');
  const showEmail = card.fact('account-email', 'E-mail');
  const signIn = card.button('sign-in', 'Sign in', () => bridge.startAuth({ returnPath: '/welcome' }));
  const whileSignedIn = [
    card.button('sign-out', 'Sign out', () => bridge.signOut()),
    card.button('open-account', 'Account in the browser', async () =>
      bridge.openURLInDefaultBrowser(`${(await addresses).signInSite}/account`),
    ),
  ];
  return (account) => {
    showLogin(account?.login ?? 'nobody');
    showEmail(account?.email);
    signIn.hidden = account !== null;
    for (const button of whileSignedIn) button.hidden = account === null;
  };
}

export const panel: Panel = {
  title: 'Account',
  order: 10,
  fill(card) {
    const showGroup = card.fact('ab-group', 'A/B group');
    const show = showUser(card);
    const { eventBus } = bridge;
    eventBus.addRemoteEventListener(CommonEventBusKeys.AUTH_ERROR, (error) =>
      card.attempt(() => Promise.reject(getErrorMessage(error))),
    );
    eventBus.addRemoteEventListener(CommonEventBusKeys.SIGN_OUT, () => {
      show(null);
      return globals.__MIXPANEL__.reset();
    });

    // Not waited for: the other cards are ready whatever the network does.
    show(null);
    void card.attempt(async () => {
      showGroup(await bridge.getAbTestKey());
      const { token } = await bridge.windowInitialize(null, globals.__WINDOW_TYPE__ ?? '');
      show(token ? await loadAccount(token) : null);
    });
  },
};
