import {
  BROWSER_VARIABLE,
  findBrowser,
} from '@corvantile/platform/runtime/browser-host/browser/find-browser';
import { aptInstall } from './apt.ts';

// Windows brings Edge along; on Debian and its kin a browser is one command away.
if (!findBrowser() && process.platform === 'linux' && !process.env[BROWSER_VARIABLE]) {
  console.log('Installing Chromium …');
  aptInstall('chromium', 'fonts-liberation');
}
if (!findBrowser()) {
  console.error(`No browser found. Install Edge, Chrome or Chromium, or name one in ${BROWSER_VARIABLE}.`);
  process.exitCode = 1;
}
