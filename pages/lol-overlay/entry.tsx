import { startOverlayPage } from '@corvantile/kit/page/start-overlay-page';
import { LolOverlayRoot } from './root';
import { getLolOverlayGameBridge, loadLolOverlayDefaultState } from './state/bridge';
import { lolSettingsStore } from './state/settings-store';
import './stillness.css';

void startOverlayPage({
  game: 'lol',
  async connect() {
    await loadLolOverlayDefaultState();
    await lolSettingsStore.init();
    return getLolOverlayGameBridge();
  },
  getSharedConfig: (bridge) => bridge.getCorvSharedConfig(),
  app: <LolOverlayRoot />,
});
