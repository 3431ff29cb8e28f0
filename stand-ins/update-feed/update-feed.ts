/*
 * Publishes one release at a time and serves it in two forms: a YAML description and the
 * installer's bytes. Both routes read the latest release when a request comes, so a new publish
 * shows from the next request on without touching the routes. A release may carry a fault, which
 * spoils either its digest in the description or the way its bytes are sent.
 */
import { createHash } from 'node:crypto';
import type { ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { setTimeout as delay } from 'node:timers/promises';
import type { StandInContext } from '../kit/stand-in-context';
import { standInInstaller } from './stand-in-installer';

/** What can go wrong with a download, beyond the faults of every site. */
export type DownloadFault =
  | 'wrong-digest'
  | 'trickles'
  | 'stalls-half-way'
  | 'closes-half-way'
  | 'longer-than-announced';

export interface Release {
  version: string;
  /** The feed's `path`. */
  path: string;
  installer: Buffer;
  fault?: DownloadFault;
}

const BASE = '/production/';

/** The maker's update feed. Until something is published, it names a version older than any app. */
export async function startUpdateFeed(context: Pick<StandInContext, 'env' | 'openSite'>) {
  const site = await context.openSite();
  let latest: Release;

  // Details override the defaults, so a test can swap the installer or add a fault. A version
  // given there changes the description but not the path, which is built from the first argument.
  function publish(version: string, details: Partial<Release> = {}): Release {
    const path = `Corvantile-Setup-${version}.exe`;
    return (latest = { version, path, installer: standInInstaller(version), ...details });
  }

  // Must come before any request, as the routes read the latest release without a check.
  publish('0.0.0');
  site.route(`${BASE}latest.yml`, () => new Response(describe(latest)));
  // Sends the latest installer whatever name the request asks for.
  site.route(`${BASE}*`, (_request, response) => sendInstaller(latest, response));
  const url = (context.env.UPDATE_URL = site.origin + BASE);
  return {
    site,
    url,
    publish,
    downloads: () => site.requests().filter(({ url }) => url.pathname.endsWith('.exe')),
  };
}

function describe({ version, path, installer, fault }: Release): string {
  // Only the digest is taken from other content; the size below is still that of the real
  // installer, so the mismatch shows in the hash alone.
  const content = fault === 'wrong-digest' ? 'another installer' : installer;
  const sha512 = createHash('sha512').update(content).digest('base64');
  return [
    `version: ${version}`,
    'files:',
    `  - url: ${path}`,
    `    size: ${installer.length}`,
    `path: ${path}`,
    `sha512: ${sha512}`,
    `releaseDate: '${new Date().toISOString()}'`,
    '',
  ].join('\n');
}

function sendInstaller({ installer, fault }: Release, response: ServerResponse): void {
  // Rounds down: an installer of 101 bytes has a half of 50.
  const half = installer.subarray(0, installer.length >> 1);
  // For the fault with too many bytes the header names the half, while the whole installer
  // follows. The other faults announce the full length, so a cut or stalled download falls short
  // of it.
  response.writeHead(200, {
    'content-length': (fault === 'longer-than-announced' ? half : installer).length,
  });
  // Without an end the response stays open, and the client waits for the rest. The closing fault
  // instead destroys the connection once the half is written.
  if (fault === 'stalls-half-way') response.write(half);
  else if (fault === 'closes-half-way') response.write(half, () => response.destroy());
  else if (fault === 'trickles') pipeline(Readable.from(trickle(installer)), response).catch(() => {});
  else response.end(installer);
}

async function* trickle(installer: Buffer) {
  // One byte every 2 ms or more, so 500 bytes take at least about a second.
  for (const byte of installer) {
    yield Buffer.of(byte);
    await delay(2);
  }
}
