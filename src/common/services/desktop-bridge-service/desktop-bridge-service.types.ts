import type { DesktopBridgeContract } from '@corvantile/corv-shared/desktop/bridge/desktop-bridge-contract';

/** The data members stay in the main process: only operations cross the bridge. */
export interface DesktopBridgeService extends DesktopBridgeContract {
  readonly platform: 'win32';
  readonly version: string;
  readonly logsPath: string;
}
