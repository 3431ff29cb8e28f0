import { readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';

export const PROJECT_ROOT = resolve(import.meta.dirname, '..');

export const fromRoot = (...segments: string[]): string => join(PROJECT_ROOT, ...segments);

export const readJson = <Content>(path: string): Content => JSON.parse(readFileSync(path, 'utf8')) as Content;

const { paths } = readJson<{ compilerOptions: { paths: Record<string, [string]> } }>(
  fromRoot('tsconfig.base.json'),
).compilerOptions;

/** The package names of the base tsconfig, for the bundler and the test runner. */
export const PACKAGE_ALIASES = Object.fromEntries(
  Object.entries(paths).map(([name, [folder]]) => [name.slice(0, -2), fromRoot(folder.slice(0, -2))]),
);
