import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { hasErrorCode } from '@corvantile/common/core/files/files';
import { readZip } from '@corvantile/common/services/logs-service/read-zip.fixture';
import type { Story } from './story';

/** As text, as the browser's storage keeps text, and as base64 at each of its three alignments. */
function disguisesOf(secret: string): Buffer[] {
  const base64 = [0, 1, 2].map((skipped) => Buffer.from(btoa(secret.slice(skipped)).slice(0, -4)));
  return [Buffer.from(secret), Buffer.from(secret, 'utf16le'), ...base64];
}

/**
 * Where a token, a password, a code or a verifier stands in clear: in the files of the story's machine, its console
 * among them and logs archives unpacked, or in the error reports that it sent.
 */
export function placesWithSecrets(story: Story): string[] {
  const { signIn, lol, tft } = story.standIns;
  const owners = [signIn.tokens, lol.client, tft.log, tft.launcher];
  const needles = owners.flatMap(({ secrets }) => [...secrets]).flatMap(disguisesOf);
  const holdsOne = (content: Buffer) => needles.some((needle) => content.includes(needle));
  const files = filesBelow(story.root).filter((file) => ifPresent(() => contentsOf(file)).some(holdsOne));
  const reports = story.standIns.errorCollector.site.requests().map(({ body }) => Buffer.from(body));
  return [
    ...files.map((file) => relative(story.root, file)),
    ...(reports.some(holdsOne) ? ['error reports'] : []),
  ];
}

function contentsOf(file: string): Buffer[] {
  return file.endsWith('-logs.zip') ? [...readZip(file).values()] : [readFileSync(file)];
}

/** Follows no link, and so stays out of the project's packages. */
function filesBelow(folder: string): string[] {
  return ifPresent(() => readdirSync(folder, { withFileTypes: true })).flatMap((entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) return filesBelow(path);
    return entry.isFile() ? path : [];
  });
}

/** A browser that is ending meanwhile tidies up its profile. */
function ifPresent<T>(read: () => T[]): T[] {
  try {
    return read();
  } catch (error) {
    if (hasErrorCode(error, 'ENOENT')) return [];
    throw error;
  }
}
