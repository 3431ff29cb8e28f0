// Refuses sources that belong to no project of the root tsconfig.json, and imports that a project's references don't
// allow. The compiler refuses those too, but in hundreds of lines that advise to list the file.
import { globSync, readFileSync } from 'node:fs';
import { dirname, join, relative, sep } from 'node:path';
import { PACKAGE_ALIASES, PROJECT_ROOT, readJson } from './project.ts';

interface Config {
  include?: string[];
  exclude?: string[];
  /**
   * Needed in each config, even if empty, since `referencesOf` maps it without a default.
   */
  references: { path: string }[];
}

const outputs = ['**/node_modules', 'dist', 'build', 'release'];
/**
 * Joined paths are normalised, so one project has the same key however it is referenced.
 */
const referencesOf = (config: string) =>
  readJson<Config>(config).references.map(({ path }) => join(dirname(config), path, 'tsconfig.json'));

function filesOf(config: string): string[] {
  const cwd = dirname(config);
  const { include = [], exclude = [] } = readJson<Config>(config);
  const patterns = include.map((entry) => (/[*.]/.test(entry) ? entry : `${entry}/**`));
  return globSync(patterns, { cwd, exclude: [...outputs, ...exclude] }).map((file) => join(cwd, file));
}

/** The project, its references, theirs and so on: the compiler lets it import from all of them. */
function usableFrom(config: string, found = new Set<string>()): Set<string> {
  // Also ends the recursion when references form a circle.
  if (found.has(config)) return found;
  found.add(config);
  for (const reference of referencesOf(config)) usableFrom(reference, found);
  return found;
}

function importsOf(file: string): string[] {
  // Searches the text rather than parsing it: static, type and dynamic imports are found, but only
  // with single quotes.
  const imports = readFileSync(file, 'utf8').matchAll(/\b(?:from|import)\s*\(?\s*'([^']+)'/g);
  return [...imports].flatMap(([, name = '']) => {
    if (name.startsWith('.')) return join(dirname(file), name);
    const alias = Object.keys(PACKAGE_ALIASES).find((start) => name.startsWith(`${start}/`));
    // Aliased targets are relative to the project root, as the held files must be too, so the
    // script has to run from there. Imports of other packages yield nothing.
    return alias ? join(relative(PROJECT_ROOT, PACKAGE_ALIASES[alias]!), name.slice(alias.length)) : [];
  });
}

const withoutExtension = (file: string) => file.replace(/\.tsx?$/, '');
/**
 * The root config comes last, so it wins in `holder` if a file is listed twice.
 */
const configs = [...referencesOf('tsconfig.json'), 'tsconfig.json'];
const projects = configs.map((config) => ({ config, files: filesOf(config) }));
const held = new Set(projects.flatMap(({ files }) => files));
/**
 * Cut to two path parts, so a new folder is reported once: `libs/new/src/a.ts` and
 * `libs/new/src/b.ts` both become `libs/new`.
 */
const strays = new Set(
  globSync('**/*.{ts,tsx}', { exclude: outputs })
    .filter((file) => !held.has(file))
    .map((file) => file.split(sep).slice(0, 2).join('/')),
);
for (const place of strays) console.error(`${place} belongs to no layer`);
if (strays.size > 0) {
  console.error('Give a folder its tsconfig.json, like its neighbours have, and name it in the root one.');
  // Only sets the code, so the import check below still runs.
  process.exitCode = 1;
}

/**
 * Keys lack the extension because imports may be written with or without it.
 */
const holder = new Map(
  projects.flatMap(({ config, files }) => files.map((file) => [withoutExtension(file), config])),
);
const forbidden = projects.flatMap(({ config, files }) => {
  const usable = usableFrom(config);
  return files
    .filter((file) => /\.tsx?$/.test(file))
    .flatMap((file) =>
      importsOf(file)
        .filter((target) => !usable.has(holder.get(withoutExtension(target)) ?? config))
        .map((target) => `${file} may not import ${target}`),
    );
});
for (const line of forbidden) console.error(line);
if (forbidden.length > 0) {
  console.error(
    'docs/architecture.md lists what each folder may import: what two need goes where both may. ' +
      'Only a new folder is added to the references in the tsconfig.json of those that may use it.',
  );
  process.exitCode = 1;
}
