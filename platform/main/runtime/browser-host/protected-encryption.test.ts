/*
 * Tests both ways of encryption on scripted systems, so that either branch runs on whatever
 * platform the tests do. Each `onLinux` call makes a new instance, which has to find its key in
 * the folder as a restarted app would.
 */
import { statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { ScriptedSystem } from '../../system/scripted/scripted-system';
import { createEncryption } from './protected-encryption';

const onLinux = (userData: string) => createEncryption(new ScriptedSystem('linux'), userData);

test('the next start of the same user can decrypt; nobody else can, and nothing that was changed', () => {
  const userData = tempFolder();
  const sealed = Buffer.from(onLinux(userData).encrypt('refresh token é'));

  expect(sealed.includes('refresh')).toBe(false);
  expect(onLinux(userData).decrypt(sealed)).toBe('refresh token é');
  expect(() => onLinux(tempFolder()).decrypt(sealed)).toThrow();
  // Byte 14 lies behind the 12 bytes of the IV, so this flips one bit in the third byte of the
  // ciphertext, and the tag no longer matches.
  expect(() => onLinux(userData).decrypt(sealed.with(14, sealed[14]! ^ 1))).toThrow();
  if (process.platform !== 'win32')
    expect(statSync(join(userData, 'encryption-key')).mode & 0o777).toBe(0o600);
});

test('a damaged key is replaced, so that the app can still start', () => {
  const userData = tempFolder();
  writeFileSync(join(userData, 'encryption-key'), '');
  expect(onLinux(userData).decrypt(onLinux(userData).encrypt('again'))).toBe('again');
});

test('on Windows the system protects the data', () => {
  const system = new ScriptedSystem('win32');
  const sealed = createEncryption(system, tempFolder()).encrypt('token');
  expect(system.native.dpapiUnprotectBuffer(sealed).toString()).toBe('token');
});
