import { connectPageRuntime } from '@corvantile/platform-page/connect-page-runtime';
import { bootstrapWindow } from './bootstrap-window';

bootstrapWindow(connectPageRuntime(), () => location.pathname);
