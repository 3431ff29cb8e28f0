import { existsSync, readFileSync } from 'node:fs';
import {
  BROWSER_VARIABLE,
  findBrowser,
} from '@corvantile/platform/runtime/browser-host/browser/find-browser';
import { aptInstall } from './apt.ts';

const RELEASE = '/etc/os-release';
/** Its Chromium is a snap, which can't write the app's profile in a hidden folder. */
const isUbuntu = existsSync(RELEASE) && /^ID=ubuntu$/m.test(readFileSync(RELEASE, 'utf8'));

// Windows brings Edge along; on Debian a browser is one command away.
if (!findBrowser() && process.platform === 'linux' && !isUbuntu && !process.env[BROWSER_VARIABLE]) {
  console.log('Installing Chromium …');
  aptInstall('chromium', 'fonts-liberation');
}
if (!findBrowser()) {
  console.error(`No browser found. Install Chrome or Edge, or name another one in ${BROWSER_VARIABLE}.`);
  process.exitCode = 1;
}
