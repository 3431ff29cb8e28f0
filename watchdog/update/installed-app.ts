/*
 * Reads what the installed app says about itself: its version and where its updates come from.
 * Unreadable files are logged and not thrown. The environment wins over the file for the version,
 * but for the feed address it only fills in when the file names none.
 */
import { readFileSync } from 'node:fs';
import { codeOf, messageOf } from '../common/failures';
import type { Log } from '../common/line-log';
import { parseYml } from './parse-yml';

export interface UpdateConfig {
  /** Without a slash at its end. Empty when the deployment names no feed: there are no updates then. */
  base: string;
  channel: string;
}

export function readAppVersion(
  packageDescription: string,
  env: NodeJS.ProcessEnv,
  log: Log,
): string | undefined {
  if (env.APP_VERSION) return env.APP_VERSION;
  try {
    return (JSON.parse(readFileSync(packageDescription, 'utf8')) as { version?: string }).version;
  } catch (error) {
    log('failed to read package.json', messageOf(error));
    return undefined;
  }
}

export function readUpdateConfig(file: string, env: NodeJS.ProcessEnv, log: Log): UpdateConfig {
  // Stays empty when the file can't be read, which leaves the address to UPDATE_URL and the
  // channel to `latest`.
  let text = '';
  try {
    text = readFileSync(file, 'utf8');
  } catch (error) {
    log(`app-update.yml unavailable (${codeOf(error) ?? messageOf(error)}), using UPDATE_URL`);
  }
  const { url, channel } = parseYml(text);
  const base = url || env.UPDATE_URL || '';
  // `fetchLatestRelease` puts its own slash after the base, so one left here would be doubled.
  return { base: base.replace(/\/+$/, ''), channel: channel || 'latest' };
}
