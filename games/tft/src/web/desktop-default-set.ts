// A web window that loads this module takes over the desktop's default set, and follows it from then on.

import { setConfigPartially } from '@corvantile/corv-shared/common/utils/config/config';
import { getPageGlobal } from '@corvantile/corv-shared/common/utils/dom';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { isOverlayWindowElectron } from '@corvantile/corv-shared/common/utils/overlay';
import { IS_ELECTRON_DESKTOP } from '@corvantile/corv-shared/web-config/app.config';
import { getTftWebBridgeElectron } from '../bridge-accessors';
import { TFT_IPC_MESSAGE } from '../events';
import { GameSet, mutateDefaultGameSet } from '../types/game-set';

/** Never fails: without a usable answer the default stays. */
export async function loadDefaultGameSetFromElectron(): Promise<void> {
  try {
    // An older desktop app lacks the operation.
    const set = validateStrEnumValue(GameSet, await getTftWebBridgeElectron().getTftCurrentDefaultSet?.());
    if (set) mutateDefaultGameSet(set);
  } catch (error) {
    Logger.error('Failed to load the default TFT game set from the desktop app', error);
  }
}

async function followDesktop(): Promise<void> {
  if (!getPageGlobal('__DESKTOP__BRIDGE__')) return;
  setConfigPartially({ IS_ELECTRON_DESKTOP });
  if (!IS_ELECTRON_DESKTOP || isOverlayWindowElectron()) return;
  getTftWebBridgeElectron().eventBus.addRemoteEventListener(
    TFT_IPC_MESSAGE.TFT_CURRENT_DEFAULT_SET_CHANGED,
    mutateDefaultGameSet,
  );
  await loadDefaultGameSetFromElectron();
}

/** Settles once the desktop has answered, and at once where it is not asked. */
export const defaultGameSetLoaded: Promise<void> = followDesktop();
