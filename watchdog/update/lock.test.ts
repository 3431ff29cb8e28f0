/*
 * Runs the lock against real files in temporary folders. A case writes an owner into the lock
 * file, tries to take it, and then looks at the return value and at what became of the file or its
 * folder.
 */
import { existsSync, readdirSync, readFileSync, utimesSync, writeFileSync } from 'node:fs';
import { uptime } from 'node:os';
import { dirname, join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { releaseLock, tryAcquireLock } from './lock';

const DEAD = '2147483000';
/**
 * The parent process is alive while the test runs and has another id than ours, so its lock counts
 * as held.
 */
const LIVING = String(process.ppid);
const quiet = () => {};

function lockOf(owner: string): string {
  const file = join(tempFolder(), 'updater.lock');
  writeFileSync(file, owner);
  return file;
}

test.each([DEAD, '', 'junk', '0', '-1'])('a lock that holds "%s" is taken over at once', (owner) => {
  const file = lockOf(owner);
  expect(tryAcquireLock(file, quiet)).toBe(true);
  expect(readFileSync(file, 'utf8')).toBe(String(process.pid));
  releaseLock(file, quiet);
  expect(readdirSync(dirname(file))).toEqual([]);
});

test("a living updater's lock is neither taken nor released", () => {
  const file = lockOf(LIVING);
  expect(tryAcquireLock(file, quiet)).toBe(false);
  releaseLock(file, quiet);
  expect(existsSync(file)).toBe(true);
});

// Both ages reach the limit, the smaller of a day and the uptime, so even a living owner no longer
// counts.
test.each([
  ['is a day old', 24 * 60 * 60],
  ['is from before a power cut', uptime() + 1],
])('a lock that %s belongs to nobody, whoever has its id now', (_case, age) => {
  const file = lockOf(LIVING);
  const then = Date.now() / 1000 - age;
  utimesSync(file, then, then);
  expect(tryAcquireLock(file, quiet)).toBe(true);
  expect(readFileSync(file, 'utf8')).toBe(String(process.pid));
});

test('of two updaters that saw the same dead owner, the slower one leaves the lock to the quicker', () => {
  const file = lockOf(DEAD);
  // The line "stale lock …" is written between our look at the lock and our grip on it.
  const overtake = () => writeFileSync(file, LIVING);
  // The rename takes the overtaker's lock; its content differs from the dead id seen before, so it
  // is put back and we get false.
  expect(tryAcquireLock(file, overtake)).toBe(false);
  expect(readFileSync(file, 'utf8')).toBe(LIVING);
  expect(readdirSync(dirname(file))).toEqual(['updater.lock']);
});
