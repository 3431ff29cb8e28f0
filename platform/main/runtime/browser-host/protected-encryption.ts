/*
 * Encrypts text in one of two ways, chosen once by platform: through the data protection of
 * Windows, or with AES-256-GCM and a stored key. The second writes IV, ciphertext and tag in a
 * row, and `decrypt` cuts at the same lengths.
 */
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { join } from 'node:path';
import type { System } from '../../system/system.types';
import type { Encryption } from '../desktop.types';
import { readOrCreateSecret } from './app/secret-file';

const CIPHER = 'aes-256-gcm';
const IV_BYTES = 12;
const TAG_BYTES = 16;

/** Windows protects data for its user; elsewhere a random key in a file of the user's does. */
export function createEncryption({ platform, native }: System, userData: string): Encryption {
  if (platform !== 'win32') return keyFileEncryption(join(userData, 'encryption-key'));
  return {
    isAvailable: () => true,
    encrypt: (text) => native.dpapiProtectBuffer(Buffer.from(text)),
    decrypt: (bytes) => native.dpapiUnprotectBuffer(bytes).toString(),
  };
}

export function keyFileEncryption(keyFile: string): Encryption {
  let known: Buffer | undefined;
  const key = () => (known ??= readOrCreateSecret(keyFile));
  return {
    isAvailable: () => true,
    encrypt(text) {
      // New for each text, as GCM must not see the same IV twice under one key.
      const iv = randomBytes(IV_BYTES);
      const cipher = createCipheriv(CIPHER, key(), iv);
      // The tag exists only after `final()`, so the order matters. "token" becomes 12 + 5 + 16 =
      // 33 bytes.
      return Buffer.concat([iv, cipher.update(text), cipher.final(), cipher.getAuthTag()]);
    },
    decrypt(bytes) {
      const decipher = createDecipheriv(CIPHER, key(), bytes.subarray(0, IV_BYTES), {
        authTagLength: TAG_BYTES,
      });
      decipher.setAuthTag(bytes.subarray(-TAG_BYTES));
      return Buffer.concat([
        decipher.update(bytes.subarray(IV_BYTES, -TAG_BYTES)),
        decipher.final(),
      ]).toString();
    },
  };
}
