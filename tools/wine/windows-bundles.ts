/*
 * Finds sources by pattern and bundles them into `.mjs` files that carry the packages they import,
 * save the native ones.
 */
import { globSync } from 'node:fs';
import { basename } from 'node:path';
import { build } from 'vite';
import { NATIVE_PACKAGES } from '../build/bundles';
import { fromRoot, PACKAGE_ALIASES, PROJECT_ROOT } from '../project';

export const findSources = (pattern: string) =>
  globSync(pattern, { cwd: PROJECT_ROOT, exclude: ['node_modules', 'dist', 'build', 'release'] });
/**
 * Drops the folder: `a/b.windows.test.ts` gives `b.windows.test`. Sources bundled together
 * therefore need different file names.
 */
export const bundleName = (source: string) => basename(source, '.ts');

/** Tests find the programs that they start, `*.windows.fixture.ts`, beside themselves as `.mjs`. */
export async function bundleForWindows(sources: string[], outDir: string): Promise<void> {
  // The output folder is emptied first, so one call must get all the sources that are to lie there
  // together.
  await build({
    configFile: false,
    logLevel: 'warn',
    resolve: { alias: PACKAGE_ALIASES },
    ssr: { noExternal: true, external: NATIVE_PACKAGES },
    build: {
      ssr: true,
      target: 'esnext',
      outDir,
      emptyOutDir: true,
      rolldownOptions: {
        input: Object.fromEntries(sources.map((source) => [bundleName(source), fromRoot(source)])),
        output: { entryFileNames: '[name].mjs', chunkFileNames: '[name]-[hash].mjs' },
      },
    },
  });
}
