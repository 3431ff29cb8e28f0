import { defineConfig } from 'vitest/config';
import { LongestFirst } from './testing/longest-first.ts';
import { PACKAGE_ALIASES } from './tools/project.ts';

const exclude = ['**/node_modules/**', 'dist/**', 'build/**', 'release/**'];
const setupFiles = ['testing/unit-setup.ts'];
/** A story plays whole matches, and each of its waits has a limit of its own: a slow one is no failure. */
const PLAYED = { testTimeout: 600_000, expect: { poll: { timeout: 60_000 } } };

export default defineConfig(({ mode }) => ({
  resolve: { alias: PACKAGE_ALIASES },
  cacheDir: 'dist/cache',
  test: {
    maxWorkers: 4,
    // Only a submission gives any: see "Stand-ins and tests" in docs/architecture.md.
    retry: Number(process.env.TEST_RETRIES ?? 0),
    sequence: { sequencer: LongestFirst },
    env: { STORIES_MODE: mode },
    // Each of such stories starts a Windows of its own.
    maxConcurrency: mode === 'windows' ? 2 : 5,
    // On a busy machine a test is late, not wrong.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['**/*.test.ts'],
          exclude: [...exclude, '**/*.browser.test.ts', '**/*.windows.test.ts', '**/*.wine-screen.test.ts'],
          isolate: false,
          setupFiles: ['testing/fresh-process.ts', ...setupFiles],
        },
      },
      {
        extends: true,
        test: {
          name: 'views',
          include: ['**/*.test.tsx'],
          exclude,
          environment: 'happy-dom',
          isolate: false,
          setupFiles: ['testing/fresh-process.ts', 'testing/views-setup.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['**/*.browser.test.ts'],
          globalSetup: ['build-bridge-script', 'install-screen'].map(
            (name) => `platform/main/runtime/browser-host/testing/${name}.fixture.ts`,
          ),
          exclude,
          setupFiles,
          testTimeout: 120_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'wine-screen',
          include: ['**/*.wine-screen.test.ts'],
          exclude,
          ...PLAYED,
        },
      },
      {
        extends: true,
        test: {
          name: 'e2e',
          include: ['e2e/*.e2e.ts'],
          globalSetup: 'e2e/harness/build-once.ts',
          ...PLAYED,
        },
      },
    ],
  },
}));
