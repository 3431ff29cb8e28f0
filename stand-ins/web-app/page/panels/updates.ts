/*
 * Fills a panel from which one checks for an update and starts its installer through the bridge.
 * The check button and the app's own popup event both end in offer, which sets the state text and
 * the install button together, so the two agree.
 */
import { ApplyUpdateStatus } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { bridge } from '../bridge';
import type { Panel } from '../panel';

export const panel: Panel = {
  title: 'Updates',
  order: 70,
  fill(card) {
    const show = card.fact('update-state', 'State');
    card.button('check-for-update', 'Check for updates', async () => {
      show('Checking …');
      const { isUpdateAvailable, updateVersion } = await bridge.checkForUpdate();
      offer(isUpdateAvailable, `Version ${updateVersion}`);
    });
    const install = card.button('install-update', 'Install now', async () => {
      const status = await bridge.applyUpdate();
      show(status === ApplyUpdateStatus.ALREADY_IN_PROGRESS ? 'Installing …' : 'The installer did not start');
    });
    install.hidden = true;

    // A check that finds 2.1 reads "Version 2.1 is ready". The popup event passes no name, so the
    // default stands in.
    function offer(isAvailable: boolean, what = 'An update'): void {
      show(isAvailable ? `${what} is ready` : 'Up to date');
      install.hidden = !isAvailable;
    }
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.UPDATE_AVAILABLE_POPUP_INFO, ({ visible }) =>
      offer(visible),
    );
  },
};
