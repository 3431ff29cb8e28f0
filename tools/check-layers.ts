// Refuses sources that no project of the root tsconfig.json holds: nothing would limit what they import.
import { globSync } from 'node:fs';
import { dirname, extname, join, sep } from 'node:path';
import { readJson } from './project.ts';

const exclude = ['**/node_modules', 'dist', 'build', 'release'];
const { references } = readJson<{ references: { path: string }[] }>('tsconfig.json');

function filesOf(path: string): string[] {
  const config = extname(path) ? path : join(path, 'tsconfig.json');
  const cwd = dirname(config);
  const { include } = readJson<{ include: string[] }>(config);
  const patterns = include.map((entry) => (/[*.]/.test(entry) ? entry : `${entry}/**`));
  return globSync(patterns, { cwd, exclude }).map((file) => join(cwd, file));
}

const held = new Set(references.flatMap(({ path }) => filesOf(path)));
const sources = globSync('**/*.{ts,tsx}', { exclude });
const strays = new Set(
  sources.filter((file) => !held.has(file)).map((file) => file.split(sep).slice(0, 2).join('/')),
);
for (const place of strays) console.error(`${place} belongs to no layer`);
if (strays.size > 0) {
  console.error('Give a folder its tsconfig.json, like its neighbours have, and name it in the root one.');
  process.exitCode = 1;
}
