/*
 * Starts the overlay page. The default state is awaited before the bridge is handed over, so a
 * failure to load it makes connect fail too.
 */
import { startOverlayPage } from '@corvantile/kit/page/start-overlay-page';
import { LolOverlayRoot } from './root';
import { getLolOverlayGameBridge, loadLolOverlayDefaultState } from './state/bridge';
import './stillness.css';

void startOverlayPage({
  game: 'lol',
  async connect() {
    await loadLolOverlayDefaultState();
    return getLolOverlayGameBridge();
  },
  getSharedConfig: (bridge) => bridge.getCorvSharedConfig(),
  app: <LolOverlayRoot />,
});
