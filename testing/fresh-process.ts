import { readFileSync } from 'node:fs';
import { afterAll, expect, vi } from 'vitest';

// Test files share processes. Each leaves its own as it would find a new one, so that none depends on their order.
const before = processState();
afterAll(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  vi.useRealTimers();
  vi.resetModules();
  const after = processState();
  const names = new Set([...before.keys(), ...after.keys()]);
  const left = [...names].filter((name) => !Object.is(before.get(name), after.get(name)));
  if (left.length > 0)
    throw new Error(
      `this file leaves ${left.join(', ')} changed for those that follow: use vi.stubEnv and vi.stubGlobal, or put it back`,
    );
});

function processState(): Map<string, unknown> {
  const globals = Object.entries(Object.getOwnPropertyDescriptors(globalThis)).filter(
    // Two libraries keep their own state there from their import on.
    ([name]) => !/^__(SENTRY__$|[a-z])/.test(name),
  );
  return new Map<string, unknown>([
    ['the working directory', process.cwd()],
    ...Object.entries(process.env).map(([name, value]) => [`process.env.${name}`, value] as const),
    ...globals.map(([name, { value }]) => [`globalThis.${name}`, value] as const),
  ]);
}

// Without a factory the spies would go into Node's own module, and stay there for the files that follow.
const [, spiedOn] =
  /vi\.mock\('(node:[^']+)'(?:\)|, \{)/.exec(readFileSync(expect.getState().testPath!, 'utf8')) ?? [];
if (spiedOn) throw new Error(`spy on ${spiedOn} with testing/spy-on-node.ts, which ends with the test`);
