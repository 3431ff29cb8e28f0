// Preloaded: kills the process at its n-th change to a file, log lines included. What was being written is cut short.
const fs = require('node:fs');

const { writeFileSync } = fs;
let remaining = Number(process.env.DIE_AT_WRITE);

function countDown(owner, name, beforeDying) {
  const original = owner[name];
  owner[name] = (...args) => {
    if (--remaining === 0) {
      beforeDying?.(...args);
      process.kill(process.pid, 'SIGKILL');
    }
    return original(...args);
  };
}

const writeNothing = (file, _content, options) => writeFileSync(file, '', options);
countDown(fs, 'writeFileSync', writeNothing);
countDown(fs.promises, 'writeFile', writeNothing);
countDown(fs.promises, 'rename');
countDown(fs, 'renameSync');
countDown(fs, 'rmSync');
require('node:module').syncBuiltinESMExports();
