// For `*.windows.test.ts`, which run on Node's own test runner.
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestContext } from 'node:test';
import { setTimeout as delay } from 'node:timers/promises';

export async function until(condition: () => unknown): Promise<void> {
  for (const deadline = Date.now() + 20_000; !condition(); await delay(20)) {
    assert.ok(Date.now() < deadline, `never came true: ${condition}`);
  }
}

export function folderFor(t: TestContext): string {
  const folder = mkdtempSync(join(tmpdir(), 'corvantile-'));
  t.after(() => rmSync(folder, { recursive: true, force: true, maxRetries: 20 }));
  return folder;
}

/** Node has no name for libuv's flag that opens a file without sharing. */
export const UV_FS_O_EXLOCK = 0x10000000;

const HOLDER = `
  const { constants, openSync, writeSync } = require('fs');
  openSync(process.argv[1], constants.O_RDWR | Number(process.argv[2]));
  writeSync(1, 'held');
  setTimeout(() => {}, 1000);`;

/** Another program opens the file, as scanners and backup tools do, and lets go a second later. */
export async function holdFile(t: TestContext, path: string, way: 'readable' | 'alone'): Promise<void> {
  const args = ['-e', HOLDER, path, String(way === 'alone' ? UV_FS_O_EXLOCK : 0)];
  const holder = spawn(process.execPath, args, { stdio: ['ignore', 'pipe', 'ignore'] });
  t.after(() => holder.kill());
  await once(holder.stdout, 'data');
}
