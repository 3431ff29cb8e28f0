import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { PendingRecord } from '@corvantile/installers/pending-record';
import { Site } from '@corvantile/stand-ins/kit/site';
import { startUpdateFeed } from '@corvantile/stand-ins/update-feed/update-feed';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { onTestFinished } from 'vitest';
import { updaterFiles } from './files';
import { runUpdate } from './run-update';
import type { Computer, UpdateRun } from './update-run';

export function write(path: string, content: string): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
}

/** An installed app of version 1.0.0, its feed, and a computer on which nothing really runs. */
export async function setUpUpdater() {
  const root = tempFolder();
  const folders = { APPDATA: root, LOCALAPPDATA: root, XDG_CONFIG_HOME: root, XDG_CACHE_HOME: root };
  const env: Record<string, string> = { ...folders, APP_VERSION: '1.0.0' };
  const feed = await startUpdateFeed({ env, openSite: () => Site.start() });
  onTestFinished(() => feed.site[Symbol.asyncDispose]());
  const files = updaterFiles(env, join(root, 'Corvantile.exe'));
  mkdirSync(files.userData);
  /** The installers that were started, by their paths. */
  const started: string[] = [];
  const computer = {
    isGameRunning: () => false,
    isAppRunning: async () => false,
    isRunning: () => false,
    startInstaller: async (path) => started.push(path),
  } satisfies Computer as Computer;
  const lines: string[] = [];
  const run: UpdateRun = { files, env, log: (...parts) => lines.push(parts.join(' ')), computer };
  return {
    run,
    env,
    feed,
    files,
    computer,
    started,
    lines,
    async update(more: Partial<UpdateRun> = {}) {
      const code = await runUpdate({ ...run, ...more });
      return { code, lastLine: lines.at(-1) };
    },
    stored: () => (existsSync(files.installers) ? readdirSync(files.installers) : []),
    record: () => JSON.parse(readFileSync(files.pending, 'utf8')) as PendingRecord,
  };
}
