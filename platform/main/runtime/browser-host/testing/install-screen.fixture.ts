import { installScreen } from '@corvantile/tools/setup/virtual-screen';

/** Runs once before all browser tests. */
export function setup(): void {
  if (process.platform === 'linux') installScreen();
}
