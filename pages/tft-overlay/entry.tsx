import {
  getDesktopTftOverlayBridgeElectron,
  initDesktopTftOverlayBridgeElectron,
} from '@corvantile/game-tft/bridge-accessors';
import { startOverlayPage } from '@corvantile/kit/page/start-overlay-page';
import { TftOverlayApp } from './windows/router';
import './page.css';

void startOverlayPage({
  game: 'tft',
  async connect() {
    // The bridge is read only after this has settled. If it rejects, `connect` rejects too and
    // gives no bridge.
    await initDesktopTftOverlayBridgeElectron();
    return getDesktopTftOverlayBridgeElectron();
  },
  getSharedConfig: (bridge) => bridge.corvSharedConfig(),
  app: <TftOverlayApp />,
});
