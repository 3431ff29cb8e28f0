/*
 * Plays random lives of a player's computer and checks that a good release and two clicks bring
 * back a working app after them. `choose` draws a step and the pause after it, `live` applies the
 * step and lets made-up time pass, and `endWell` does the closing check. The mocks point the
 * clock, the network, process ids and lock times at the shared `pc`, so that the real updater code
 * runs in made-up time. They read `pc` when they are called, so `live` has to set it before such
 * code runs.
 */
import fs from 'node:fs';
import os from 'node:os';
import { type RandomLives, testLives } from '@corvantile/testing/random-lives';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { afterEach, beforeEach, vi } from 'vitest';
import type { Patience } from '../common/poll-until';
import { type Fate, type Mend, PlayersPc, type Work } from './players-pc.fixture';

const [MINUTE, HOUR] = [60_000, 3_600_000];
const PAUSES = [0, 700, 3000, 15_000, 40_000, 5 * MINUTE, 40 * MINUTE, 7 * HOUR];

type Step = { then: number } & (
  | { do: 'publish'; fate: Fate; work: Work; mend: Mend }
  | { do: 'click' | 'click twice' | 'log in' | 'quit' | 'cut the power' | 'accept the offer' }
  | { do: 'play' | 'damage the installer' | 'take the installer' | 'damage the download' }
  | { do: 'lose the line' | 'have the line' | 'break the app' }
);

let pc: PlayersPc;

// The real one would wait by the real clock, while `pc.now` stands still until `pc.sleep` hands
// over to other processes.
vi.mock('../common/poll-until', () => ({
  async pollUntil(isDone: () => boolean, { intervalMs, timeoutMs }: Patience) {
    for (const deadline = pc.now + timeoutMs; !isDone(); await pc.sleep(intervalMs))
      if (pc.now >= deadline) return false;
    return true;
  },
}));

// The real code of a process sees its made-up computer.
const pid = Object.getOwnPropertyDescriptor(process, 'pid')!;
beforeEach(() => {
  vi.spyOn(Date, 'now').mockImplementation(() => pc.now);
  vi.stubGlobal('fetch', (address: string) => pc.answer(address));
  vi.spyOn(process, 'kill').mockImplementation((id) => {
    if (pc.processes.get(id)?.isAlive) return true;
    // The error has no `code`, so `isPidAlive` takes the process for dead; with EPERM it would
    // count as alive.
    throw new Error('ESRCH');
  });
  // Taken before the spies, which would otherwise call themselves. Files get their times from the
  // real clock, so a lock's age is reckoned from `lockedAt` instead.
  const { statSync, writeFileSync } = fs;
  const isLock = (path: unknown) => String(path).endsWith('.lock');
  spyOnNode(fs, 'writeFileSync').mockImplementation((path, ...rest) => {
    writeFileSync(path, ...rest);
    if (isLock(path)) pc.lockedAt = pc.now;
  });
  spyOnNode(fs, 'statSync').mockImplementation(((path: string) =>
    isLock(path) ? { mtimeMs: pc.lockedAt } : statSync(path)) as typeof statSync);
  spyOnNode(os, 'uptime').mockImplementation(() => (pc.now - pc.bootedAt) / 1000);
  // Last: a spy on Node has every property of the process read, and the life has not begun yet.
  Object.defineProperty(process, 'pid', { configurable: true, get: () => pc.working?.pid ?? 1 });
});
afterEach(() => {
  // `restoreAllMocks` doesn't know of a property that was defined by hand.
  Object.defineProperty(process, 'pid', pid);
  vi.restoreAllMocks();
});

const lives: RandomLives<Step> = {
  length: 14,
  choose({ pick, isLucky }) {
    const then = pick(PAUSES);
    if (isLucky(0.25)) {
      // What stands more than once is likelier: with two of six fates and three of five works,
      // about one release in five is good.
      const fate = pick<Fate>(['works', 'works', 'crashes', 'leaves a dump', 'hangs', 'does not load']);
      const work = pick<Work>(['installs', 'installs', 'installs', 'fails', 'stops half-way']);
      const mend = pick<Mend>(['takes it back', 'brings another', 'replaces it under its name']);
      return { do: 'publish', fate, work, mend, then };
    }
    const name = pick([
      'click',
      'click',
      'click',
      'click twice',
      'log in',
      'quit',
      'quit',
      'cut the power',
      'accept the offer',
      'play',
      'damage the installer',
      'take the installer',
      'damage the download',
      'lose the line',
      'have the line',
      'break the app',
    ] as const);
    return { do: name, then };
  },

  async live(steps) {
    let end = () => {};
    pc = new PlayersPc(tempFolder((whenFinished) => (end = whenFinished)));
    try {
      for (const step of steps) {
        pc.tell(`--- ${JSON.stringify(step)}`);
        // Steps change the state or queue a process; the queued work runs in `pass`. Even a pause
        // of 0 lets it run up to its first sleep.
        take(step);
        await pc.pass(step.then);
      }
      await endWell(steps);
    } catch (error) {
      throw new Error(`${String(error)}\n${pc.story.join('\n')}`, { cause: error });
    } finally {
      end();
    }
  },
};

function take(step: Step): void {
  switch (step.do) {
    case 'publish':
      return pc.publish(step);
    case 'click':
      return pc.click();
    case 'click twice':
      pc.click();
      return pc.click();
    case 'log in':
      return pc.click('--autostart');
    case 'quit':
      return pc.quit();
    case 'accept the offer':
      return pc.acceptOffer();
    case 'cut the power':
      return pc.cutPower();
    case 'play':
      // Pauses of up to five minutes end within the match, 40 minutes outlast it.
      pc.gameEndsAt = pc.now + 30 * MINUTE;
      return;
    case 'damage the installer':
      return pc.damageInstaller();
    case 'take the installer':
      return pc.takeInstaller();
    case 'damage the download':
      pc.feed = { ...pc.feed, isDamaged: true };
      return;
    case 'lose the line':
    case 'have the line':
      pc.isOnline = step.do === 'have the line';
      return;
    case 'break the app':
      return pc.breakApp();
  }
}

/** With a good release out, two clicks bring a working app. */
async function endWell(steps: readonly Step[]): Promise<void> {
  pc.isOnline = true;
  pc.gameEndsAt = 0;
  // The last release decides how it is mended; without one, `mend` falls back on its default.
  const { mend } = steps.findLast((step) => step.do === 'publish') ?? {};
  pc.mend(mend);
  pc.tell(`--- the latest is ${JSON.stringify(pc.feed)}`);
  for (let clicks = 0; clicks < 2; clicks++) {
    pc.tell('--- click');
    pc.click();
    // Leaves room for a download of some 20 seconds and an installer that takes 11.
    await pc.pass(5 * MINUTE);
  }
  if (!pc.hasWorkingApp) throw new Error('after two clicks there is no working app');
}

// Each of the first six has found a fault.
testLives([1305, 1692, 2024, 21935, 22386, 700131, 1, 2, 3, 4, 5], lives);
