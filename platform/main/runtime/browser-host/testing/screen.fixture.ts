import { dispose } from '@corvantile/framework/disposable';
import { startVirtualScreen } from '@corvantile/tools/setup/virtual-screen';
import { onTestFinished } from 'vitest';

/** A screen of the test's own with a window manager, as the environment that leads to it. */
export async function startScreen(): Promise<NodeJS.ProcessEnv> {
  const screen = await startVirtualScreen({ width: 1600, height: 900 });
  onTestFinished(() => dispose(screen));
  return { DISPLAY: screen.display, CORVANTILE_HEADLESS: '' };
}
