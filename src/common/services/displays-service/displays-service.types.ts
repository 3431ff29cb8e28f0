import type { DisplaysAccess } from '@corvantile/corv-shared/desktop/bridge/displays-access';
import type { DisplayInfo } from '@corvantile/corv-shared/desktop/types/display';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';

export interface DisplaysService extends DisplaysAccess {
  /** The display that is nearest to the window's top-left corner right now. */
  getDisplayForWindow(window: Pick<AppWindow, 'getBounds'>): DisplayInfo;
}
