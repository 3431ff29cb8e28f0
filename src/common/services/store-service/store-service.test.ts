/*
 * Runs both stores on real files in a temporary folder, with a scripted runtime and a test clock.
 * The tests cover what survives a restart, what is on disk after a synchronous write, and how
 * damaged files or missing encryption are handled.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { SecureStoreServiceImpl } from './secure-store-service.impl';
import { StoreServiceImpl } from './store-service.impl';

function setUp() {
  const runtime = new ScriptedRuntime(tempFolder());
  const { clock, own } = testBed();
  // The stores' files lie in this folder, which has to exist before a test writes damaged ones
  // into it.
  mkdirSync(runtime.app.paths.userData);
  const open = async (Store: typeof StoreServiceImpl | typeof SecureStoreServiceImpl) => {
    // Handed to the test bed before init, so that it is owned even when init rejects.
    const store = own(new Store(runtime, clock));
    await store.init();
    return store;
  };
  return { runtime, open, file: (name: string) => join(runtime.app.paths.userData, name) };
}

test.each([StoreServiceImpl, SecureStoreServiceImpl])(
  '$name keeps its values for the next start',
  async (Store) => {
    const { open } = setUp();
    const first = await open(Store);
    first.set('off', false);
    first.set('nothing', null);
    first.set('gone', 1);
    first.delete('gone');
    // A stored false counts as a value, so touch must leave it alone; the next key is absent and
    // gets its 7.
    first.touch('off', true);
    first.touch('new', 7);
    // The clock has not moved since the changes, so disposal has to write what is still pending.
    await first[Symbol.asyncDispose]();

    const second = await open(Store);
    const keys = ['off', 'nothing', 'gone', 'new'];
    // A stored null reads as the initial value although has answers true for it below; the deleted
    // key fails both.
    expect(keys.map((key) => second.get(key, 'initial'))).toEqual([false, 'initial', 'initial', 7]);
    expect(keys.map((key) => second.has(key))).toEqual([true, true, false, true]);
  },
);

test('setSync has written when it returns: plain in one store, encrypted in the other', async () => {
  const { runtime, open, file } = setUp();
  (await open(StoreServiceImpl)).setSync('queue', [1]);
  (await open(SecureStoreServiceImpl)).setSync('AUTH', 'secret');
  // A synchronous save is found in the file ending in .newest, not under the plain name.
  expect(readFileSync(file('settings.newest'), 'utf8')).toBe('{"queue":[1]}');
  expect(runtime.encryption.decrypt(Buffer.from(readFileSync(file('data.newest'), 'utf8'), 'base64'))).toBe(
    '{"AUTH":"secret"}',
  );
});

test('damaged files leave empty stores; only the secure one reports, and neither quotes', async () => {
  const { runtime, open, file } = setUp();
  writeFileSync(file('settings'), 'secret');
  // Properly encrypted, so decryption succeeds and the failure comes from parsing text that is not
  // JSON.
  writeFileSync(file('data'), Buffer.from(runtime.encryption.encrypt('secret')).toString('base64'));
  await open(StoreServiceImpl);
  expect((await open(SecureStoreServiceImpl)).has('AUTH')).toBe(false);
  expect(loggedText()).toMatch(/Couldn't init StorageService:.*couldn't init SecureStoreService:/s);
  expect(sentReports().map(({ message }) => message)).toEqual(["couldn't init SecureStoreService:"]);
  // A JSON syntax error can quote the text it failed on, which here would put credentials into the
  // log or the report.
  expect(loggedText() + String(sentReports()[0]?.extra?.originalData)).not.toContain('secret');
});

test('without encryption the secure store fails the start', async () => {
  const { runtime, open } = setUp();
  runtime.encryption.available = false;
  await expect(open(SecureStoreServiceImpl)).rejects.toThrow('Encryption is not available on this system');
  // The failed start is reported once, besides being thrown.
  expect(sentReports()).toHaveLength(1);
});
