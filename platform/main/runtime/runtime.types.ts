import type { App } from './app.types';
import type { Desktop, Encryption } from './desktop.types';
import type { Displays } from './displays.types';
import type { Messages } from './messages.types';
import type { Web } from './web.types';
import type { Windows } from './window.types';

/** Everything the app needs of the desktop runtime. Nothing outside this folder knows what stands behind it. */
export interface Runtime {
  readonly app: App;
  readonly windows: Windows;
  readonly messages: Messages;
  readonly web: Web;
  readonly displays: Displays;
  readonly desktop: Desktop;
  readonly encryption: Encryption;
}
