/*
 * Bundles the bridge script and its imports into the one file that `BRIDGE_SCRIPT` names, where
 * the test windows load it from.
 */
import { dirname, join } from 'node:path';
import { fromRoot, PACKAGE_ALIASES } from '@corvantile/tools/project';
import { build } from 'vite';

export const BRIDGE_SCRIPT = fromRoot('dist/browser-tests/bridge.js');

/** Runs once before all browser tests. */
export async function setup(): Promise<void> {
  await build({
    configFile: false,
    logLevel: 'error',
    resolve: { alias: PACKAGE_ALIASES },
    build: {
      outDir: dirname(BRIDGE_SCRIPT),
      minify: false,
      lib: {
        entry: join(import.meta.dirname, 'bridge-script.fixture.ts'),
        formats: ['iife'],
        name: 'bridge',
        // Must match the file name in `BRIDGE_SCRIPT`, since only its folder goes to `outDir`.
        fileName: () => 'bridge.js',
      },
    },
  });
}
