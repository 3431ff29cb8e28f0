import { bootstrapWindow } from './bootstrap-window';

// SLOT host: connectPageRuntime()
bootstrapWindow(undefined as never, () => location.pathname);
