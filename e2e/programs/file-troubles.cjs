// Preloaded: gives the process trouble with its files, as long as one that is named after the trouble lies in
// $APPDATA. `full`: the disk has no room left. `held`: as on Windows while another program has them open, none can
// be replaced. That program lets go after eight refusals. `locked`: settings, local store and
// sign-in cannot even be read.
const fs = require('node:fs');
const { join } = require('node:path');

const { existsSync, rmSync } = fs;
let refusals = 0;

function refuse(trouble, code, owner, name, isMeant = () => true) {
  const original = owner[name];
  const sign = join(process.env.APPDATA, trouble);
  owner[name] = (...args) => {
    if (!isMeant(args[0]) || !existsSync(sign)) return original(...args);
    if (trouble === 'held' && ++refusals % 8 === 0) rmSync(sign);
    const error = Object.assign(new Error(`${code}: ${trouble}, ${name}`), { code });
    if (owner === fs.promises) return Promise.reject(error);
    throw error;
  };
}

refuse('held', 'EPERM', fs, 'renameSync');
refuse('locked', 'EBUSY', fs, 'readFileSync', (path) => /[\\/](app_settings|settings|data)$/.test(path));
refuse('full', 'ENOSPC', fs, 'writeFileSync');
refuse('full', 'ENOSPC', fs.promises, 'writeFile');
require('node:module').syncBuiltinESMExports();
