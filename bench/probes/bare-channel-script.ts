import { connectPageRuntime } from '@corvantile/platform-page/connect-page-runtime';
import { bootstrapWindow } from '../../pages/bridge-script/bootstrap-window';

// The real bridge script, with the bare channels beside it to measure it against.
const runtime = connectPageRuntime();
bootstrapWindow(runtime, () => '/lol');
runtime.exposeGlobal('bare', {
  echo: (value: unknown) => runtime.invoke('echo', value),
  listen: (listener: () => void) => void runtime.on('by-hand', listener),
});
