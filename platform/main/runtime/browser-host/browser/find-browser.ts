/*
 * Lists the browser executables that exist on this machine, in order of preference. Candidate
 * paths come from the platform and the given environment, and the disk is checked anew at each
 * call. Without a match the list is empty.
 */
import { existsSync } from 'node:fs';
import path from 'node:path';

/** Names the browser to use, ahead of every installed one. */
export const BROWSER_VARIABLE = 'CORVANTILE_BROWSER';

const WINDOWS_ROOTS = ['ProgramFiles(x86)', 'ProgramFiles', 'LOCALAPPDATA'];
const WINDOWS_BROWSERS = [
  'Microsoft\\Edge\\Application\\msedge.exe',
  'Google\\Chrome\\Application\\chrome.exe',
  'Chromium\\Application\\chrome.exe',
  'Microsoft\\Edge Beta\\Application\\msedge.exe',
  'Microsoft\\Edge Dev\\Application\\msedge.exe',
];
const MAC_BROWSERS = ['Google Chrome', 'Microsoft Edge', 'Chromium'];
const LINUX_BROWSERS = [
  'chromium',
  'chromium-browser',
  'google-chrome-stable',
  'google-chrome',
  'microsoft-edge',
];

/** Where a Chromium-family browser may lie, the best first. */
function browserCandidates(platform: NodeJS.Platform, env: NodeJS.ProcessEnv): string[] {
  // A named browser stands alone: if its file does not exist, no installed one takes its place.
  const chosen = env[BROWSER_VARIABLE];
  if (chosen) return [chosen];
  if (platform === 'darwin')
    return MAC_BROWSERS.map((name) => `/Applications/${name}.app/Contents/MacOS/${name}`);
  if (platform === 'win32') {
    // An unset variable becomes an empty list, which flatMap drops.
    const roots = WINDOWS_ROOTS.flatMap((name) => env[name] ?? []);
    // The browser is the outer loop, so Edge under any root comes before Chrome under any.
    return WINDOWS_BROWSERS.flatMap((browser) => roots.map((root) => path.win32.join(root, browser)));
  }
  // Relative entries would depend on the working directory.
  const folders = (env['PATH'] ?? '').split(':').filter((folder) => path.posix.isAbsolute(folder));
  return LINUX_BROWSERS.flatMap((name) => folders.map((folder) => path.posix.join(folder, name)));
}

export function findBrowsers(env: NodeJS.ProcessEnv): string[] {
  return browserCandidates(process.platform, env).filter((file) => existsSync(file));
}

export function findBrowser(env: NodeJS.ProcessEnv = process.env): string | undefined {
  return findBrowsers(env)[0];
}
