// Runs on whatever Node the machine has, before any package is there: it may import nothing but Node itself.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const root = new URL('../../', import.meta.url);
const read = (path) => JSON.parse(readFileSync(new URL(path, root), 'utf8'));

function isInstalled([name, version]) {
  const description = `node_modules/${name}/package.json`;
  return existsSync(new URL(description, root)) && read(description).version === version;
}

function npm(...args) {
  const { status } = spawnSync(process.execPath, [process.env.npm_execpath, ...args], {
    cwd: fileURLToPath(root),
    stdio: 'inherit',
  });
  if (status !== 0) process.exit(status ?? 1);
}

const { dependencies, devDependencies } = read('package.json');
// npm writes it last. Without it an install was cut off, and `npm install` would keep what lies there half unpacked.
const isWhole = existsSync(new URL('node_modules/.package-lock.json', root));
if (!isWhole || !Object.entries({ ...dependencies, ...devDependencies }).every(isInstalled)) {
  // A clean install deletes the project's own Node, which may be running this script.
  // Warnings would call the machine's Node too old, though only this script and npm run on it.
  npm(isWhole ? 'install' : 'ci', '--include=dev', '--loglevel=error');
}
npm('run', '--silent', 'setup:browser');
