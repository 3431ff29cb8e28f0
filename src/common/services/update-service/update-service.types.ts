import type { DesktopBridgeContract } from '@corvantile/corv-shared/desktop/bridge/desktop-bridge-contract';

export interface UpdateService extends Pick<DesktopBridgeContract, 'checkForUpdate' | 'applyUpdate'> {}
