/*
 * Carries out commands from the control line as a user's actions: windows are dragged or closed,
 * the cursor moves, screens come and go. Closing and screen changes are sent to the browser's
 * `root`, and the command ends after the host has caught up, by a `closed` event or a refresh of
 * the displays.
 */
import type { Control } from '../../../control/control.types';
import type { BrowserDisplays } from '../browser-displays';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import { BrowserWindow } from '../windows/browser-window';
import type { BrowserWindows } from '../windows/browser-windows';
import { existing, handlePlayed } from './handle-played';

/** What a user does to windows and displays, done to the browser itself, so that the host finds out as it would. */
export function playUser(
  control: Control,
  supervisor: BrowserSupervisor,
  windows: BrowserWindows,
  displays: BrowserDisplays,
): void {
  const windowOf = (pageId: number) => existing(windows.fromPageId(pageId), 'such window');
  const root = () => existing(supervisor.running, 'browser').root;

  handlePlayed(control, {
    'user.dragWindow': (pageId, bounds) => {
      const window = windowOf(pageId);
      // A window of another class is treated like an id that belongs to no window.
      return existing(window instanceof BrowserWindow ? window : undefined, 'such window').playDrag(bounds);
    },
    'user.closeWindow': async (pageId) => {
      const window = windowOf(pageId);
      // Listens before the target is closed: an event that came during the `send` would otherwise
      // be missed, and the command would never end.
      const closed = new Promise<void>((resolve) => window.once('closed', resolve));
      await root().send('Target.closeTarget', { targetId: existing(window.page.targetId, 'open window') });
      await closed;
    },
    'user.moveCursor': (point) => void (displays.cursor = point),
    'displays.plugIn': async ({ x: left, y: top, width, height, scaleFactor: devicePixelRatio }) => {
      const { screenInfo } = await root().send('Emulation.addScreen', {
        left,
        top,
        width,
        height,
        devicePixelRatio,
      });
      await displays.refresh(root());
      return Number(screenInfo.id);
    },
    'displays.unplug': async (id) => {
      await root().send('Emulation.removeScreen', { screenId: String(id) });
      await displays.refresh(root());
    },
  });
}
