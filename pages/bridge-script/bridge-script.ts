import { connectPageRuntime } from '@corvantile/platform-page/connect-page-runtime';
import { bootstrapWindow } from './bootstrap-window';

// A local page's path is only the place where the app is installed.
bootstrapWindow(connectPageRuntime(), () => (location.protocol === 'file:' ? '' : location.pathname));
