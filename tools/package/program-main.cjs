// All the code that lies inside the executable; the app itself stays beside it, where an installer can replace it.
const { spawn } = require('node:child_process');
const { runMain } = require('node:module');
const { dirname, join } = require('node:path');

const appFolder = join(dirname(process.execPath), 'resources', 'app', 'build');

// A single executable has its own name twice. What follows sees a command line like that of a plain Node.
if (process.env.CORVANTILE_RUN_AS_SCRIPT) process.argv.splice(1, 1);
else {
  process.argv[1] = join(appFolder, 'bootstrap.js');
  process.once('exit', replaceBrokenApp);
}

runMain(process.argv[1]);

/**
 * An app that an installer or a release has broken can neither look for the next version nor install it: the updater,
 * which loads nothing of the app, does both.
 */
function replaceBrokenApp(exitCode) {
  const hasMark = (name) => performance.getEntriesByName(name).length > 0;
  const isUpdateCheck = process.argv.includes('--updater');
  const isBroken = isUpdateCheck
    ? exitCode !== 0
    : !hasMark('bootstrap:app_started') || hasMark('bootstrap:failed');
  if (!isBroken) return;
  const updater = join(appFolder, 'watchdog', 'updater.js');
  // It must know of a start by an installer, which would go on so without end.
  const request = ['--install', 'broken', ...process.argv.filter((argument) => argument === '--updated')];
  spawn(process.execPath, [updater, ...(isUpdateCheck ? [] : request)], {
    detached: true,
    windowsHide: true,
    stdio: 'ignore',
    env: { ...process.env, CORVANTILE_RUN_AS_SCRIPT: '1', NODE_OPTIONS: '' },
  });
}
