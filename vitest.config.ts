import { defineConfig } from 'vitest/config';
import { PACKAGE_ALIASES } from './tools/project.ts';

const exclude = ['**/node_modules/**', 'dist/**', 'build/**', 'release/**'];
const setupFiles = ['testing/unit-setup.ts'];
const patient = {
  testTimeout: 120_000,
  hookTimeout: 60_000,
  expect: { poll: { timeout: 20_000, interval: 50 } },
};

export default defineConfig({
  resolve: { alias: PACKAGE_ALIASES },
  cacheDir: 'dist/cache',
  test: {
    maxWorkers: 4,
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['**/*.test.ts'],
          exclude: [...exclude, '**/*.browser.test.ts', '**/*.windows.test.ts', '**/*.wine-screen.test.ts'],
          setupFiles,
          testTimeout: 30_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'views',
          include: ['**/*.test.tsx'],
          exclude,
          environment: 'happy-dom',
          setupFiles: ['testing/views-setup.ts'],
          testTimeout: 30_000,
        },
      },
      {
        extends: true,
        test: { name: 'browser', include: ['**/*.browser.test.ts'], exclude, setupFiles, ...patient },
      },
      {
        extends: true,
        test: { name: 'wine-screen', include: ['**/*.wine-screen.test.ts'], exclude, ...patient },
      },
      {
        extends: true,
        test: {
          name: 'e2e',
          include: ['e2e/*.e2e.ts'],
          globalSetup: 'e2e/harness/build-once.ts',
          ...patient,
          // A story plays whole matches, and each of its waits has a limit of its own.
          testTimeout: 300_000,
        },
      },
    ],
  },
});
