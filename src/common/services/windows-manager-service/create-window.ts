import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import type { WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { withholdFromPages } from '@corvantile/framework/bridge/markers';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { appIconPath } from '../../core/app-icon';
import type { ResolvedWindowEntry } from '../../core/manifests/window-entry';
import { atMost, getOptimalWindowSize } from '../../utils/window';
import { attachCrashLogging } from './page-failures';
import { applyStoredBounds, findStoredBounds, keepBoundsStored, notePlacementByUser } from './stored-bounds';
import { WindowPage } from './window-page';
import { reportDisplayChanges, reportMaximizedChanges } from './window-reports';
import type { WindowsContext } from './windows-context';
import { fitOnScreen, smallestWorkArea } from './windows-manager-service.utils';

export interface WindowRequest extends ResolvedWindowEntry {
  key: string;
  entry: WindowConfig;
  backgroundColor: string;
}

/** A hidden and empty window where the user last left it. It keeps the request's key for its whole life. */
export function createWindow(context: WindowsContext, request: WindowRequest): AppWindow {
  const { runtime, store, app } = context;
  const { key, entry } = request;
  const left = findStoredBounds(context, key);
  const place = left && fitOnScreen(runtime.displays, left);
  const stored = left && { ...left, ...place };
  const { width, height } = stored ?? getOptimalWindowSize(runtime.displays.primary(), key, entry.size);
  const window = runtime.windows.create({
    name: entry.type === DesktopWindowTypeElectron.LC ? key : undefined,
    position: stored && { x: stored.x, y: stored.y },
    size: { width, height },
    // Otherwise a laptop would get a window wider than its screen, with the close button beyond the edge.
    minSize: atMost(entry.min_size ?? { width: 100, height: 100 }, smallestWorkArea(runtime.displays)),
    maxSize: entry.max_size ?? { width: 10_000, height: 10_000 },
    backgroundColor: request.backgroundColor,
    frameless: true,
    resizable: true,
    icon: appIconPath(app.appFolder),
    bridgeScript: request.bridgeScript,
    bridgeScope: request.bridgeScope,
    pageArguments: request.pageArguments,
  });
  attachCrashLogging(window);
  // A page may ask for a window, but with its `page` it would have the browser's debugger.
  context.windows.add(key, withholdFromPages(window, 'page'), new WindowPage(window.page, request, context));
  keepPageLegible(window);

  // Before anybody listens: getting back to the stored state is no news.
  if (stored) applyStoredBounds(window, stored);
  if (left && place) context.displaced.note(window, left, place);
  keepBoundsStored(context, key, window);
  if (entry.type === DesktopWindowTypeElectron.MAIN) notePlacementByUser(store, window);
  reportMaximizedChanges(context, key, window);
  reportDisplayChanges(context, key, window);
  return window;
}

function keepPageLegible(window: AppWindow): void {
  const { page } = window;
  // Zoom is shared by origin, so an overlay of the web app would zoom this page too.
  page.on('dom-ready', () => {
    if (!page.isDestroyed() && page.getZoomFactor() !== 1) page.setZoomFactor(1);
  });
  window.on('restore', () => page.repaint());
}
