/*
 * Runs the real compiler, linter, test runner and page bundler on small planted projects, to show
 * that the settings do their work. `plant` copies the settings into a temporary folder and adds
 * the given files, and `run` starts a tool there and gives what it printed. Each test then looks
 * in that text, or in the built script, for marks of the expected result.
 */
import { spawnSync } from 'node:child_process';
import { cpSync, globSync, mkdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { bundleLocalPage } from './build/bundles.ts';
import { fromRoot, readJson } from './project.ts';

const SETTINGS = [
  '.oxlintrc.json',
  'package.json',
  'testing/fresh-process.ts',
  'testing/longest-first.ts',
  'testing/views-setup.ts',
  'tools/project.ts',
  'tsconfig.base.json',
  'vitest.config.ts',
];

const COUNTER = `import { useState } from 'react';
  export function Counter() {
    const [count, setCount] = useState(0);
    return <button onClick={() => setCount(count + 1)}>{count}</button>;
  }`;

/** A project with our settings and no code but these files, in `pages/planted`. */
function plant(files: Record<string, string>): string {
  const project = tempFolder();
  for (const file of SETTINGS) {
    mkdirSync(dirname(join(project, file)), { recursive: true });
    cpSync(fromRoot(file), join(project, file));
  }
  // A junction, since on Windows a plain link to a folder needs extra rights; elsewhere the type
  // is ignored.
  symlinkSync(fromRoot('node_modules'), join(project, 'node_modules'), 'junction');
  mkdirSync(join(project, 'pages/planted'), { recursive: true });
  const settings = readJson<object>(fromRoot('pages/tsconfig.json'));
  // The references are emptied because the projects that they name aren't copied along.
  const pages = { ...settings, include: ['planted'], references: [] };
  writeFileSync(join(project, 'pages/tsconfig.json'), JSON.stringify(pages));
  for (const [name, text] of Object.entries(files)) writeFileSync(join(project, 'pages/planted', name), text);
  return project;
}

function run(project: string, tool: string, ...args: string[]): string {
  // Variables of the surrounding test run stay out, and without colour codes the patterns below
  // meet plain text.
  const env = { PATH: process.env.PATH, NO_COLOR: '1' };
  const options = { cwd: project, encoding: 'utf8', env } as const;
  // The exit code is left aside, since a tool that finds the planted faults ends with a failure.
  return spawnSync(process.execPath, [fromRoot('node_modules', tool), ...args], options).stdout;
}

test('the compiler and the lint see the faults of a view', () => {
  const project = plant({
    'counter.tsx': COUNTER,
    'faulty.tsx': `import { useEffect, useState } from 'react';
      export function Faulty({ gold }: { gold: number }) {
        if (gold) useState(0);
        useEffect(() => console.log(gold), []);
        return <img src={gold} />;
      }`,
  });
  const compiled = run(project, 'typescript/bin/tsc', '-p', 'pages');
  const linted = run(project, 'oxlint/bin/oxlint', '--format=unix', 'pages');
  // Lines count from the `import` of the planted text: 3 holds the hook behind a condition, 4 the
  // effect that doesn't list `gold`, 5 the number given as `src`.
  expect(compiled).toMatch(/faulty\.tsx\(5,.*TS2322/);
  expect(linted).toMatch(/faulty\.tsx:3:.*rules-of-hooks/);
  expect(linted).toMatch(/faulty\.tsx:4:.*exhaustive-deps/);
  expect(compiled + linted).not.toContain('counter.tsx');
});

test("a view's tests are found, and each begins with an empty document", () => {
  const project = plant({
    'counter.tsx': COUNTER,
    'counter.test.tsx': `import { fireEvent, render, screen } from '@testing-library/react';
      import { expect, test } from 'vitest';
      import { Counter } from './counter';
      test.each(['2', '1'])('a click shows %s', (shown) => {
        render(<Counter />);
        fireEvent.click(screen.getByRole('button'));
        expect(screen.getByRole('button').textContent).toBe(shown);
      });`,
  });
  // One click on a fresh counter shows 1, so the case '2' must fail. The case '1' passes only if
  // the first button is gone, as `getByRole` throws when it finds two.
  expect(run(project, 'vitest/vitest.mjs', 'run', '--project=views')).toMatch(/Tests +1 failed \| 1 passed/);
});

test('a page gets the production build of React, even when a test builds it', async () => {
  const project = plant({
    'counter.tsx': COUNTER,
    'index.html': '<script type="module" src="./main.tsx"></script>',
    'main.tsx': `import { createRoot } from 'react-dom/client';
      import { Counter } from './counter';
      createRoot(document.body).render(<Counter />);`,
  });
  await bundleLocalPage(join(project, 'pages/planted'), join(project, 'out'));
  const script = readFileSync(globSync(join(project, 'out/assets/*.js'))[0]!, 'utf8');
  const has = (text: string) => script.includes(text);
  // The filter keeps the marks that the script contains, so the other three must be absent.
  expect(['react.production', 'react.development', 'jsxDEV', 'process.env'].filter(has)).toEqual([
    'react.production',
  ]);
});
