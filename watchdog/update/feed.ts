/*
 * Finds out which release the configured channel offers. Base and channel come from the installed
 * app's config, the yml they lead to is downloaded and parsed, and its fields become a `Release`
 * with a complete download address. A missing base, a failed download or an incomplete feed ends
 * in an `Abort`.
 */
import { messageOf } from '../common/failures';
import { Abort } from './abort';
import { readUpdateConfig } from './installed-app';
import { isFullAddress } from './installer-files';
import { parseYml } from './parse-yml';
import { fetchWithTimeout, REQUEST_TIMEOUT_MS } from './requests';
import type { UpdateRun } from './update-run';

export interface Release {
  version: string;
  path: string;
  sha512: string;
  address: string;
}

/** In base64. A feed that is cut off in its last line would cost the whole download at every look. */
const DIGEST_LENGTH = 88;

export async function fetchLatestRelease(run: UpdateRun): Promise<Release> {
  const { files, env, log, requestTimeoutMs = REQUEST_TIMEOUT_MS } = run;
  const { base, channel } = readUpdateConfig(files.updateConfig, env, log);
  if (!base) throw new Abort('no base url available, abort');

  const feedAddress = `${base}/${channel}.yml`;
  log(`fetching ${feedAddress}`);
  const text = await fetchWithTimeout(feedAddress, requestTimeoutMs).catch((error: unknown) => {
    throw new Abort(`failed to download latest.yml ${messageOf(error)}`);
  });
  const feed = parseYml(text);
  const { version, path, sha512 } = feed;
  // A missing digest has no length, and so fails here along with a shortened one.
  if (!version || !path || sha512?.length !== DIGEST_LENGTH) {
    throw new Abort(`latest.yml missing required fields ${JSON.stringify(feed)}`);
  }
  log(`latest version: ${version}, installer: ${path}`);
  // A bare `Setup.exe` is looked for beside the feed file, under the same base.
  return { version, path, sha512, address: isFullAddress(path) ? path : `${base}/${path}` };
}
