/*
 * Plays a long evening of LoL and TFT matches in one app and checks that it ends no heavier than
 * it began. A first round takes in every mode and is followed by a measurement at rest, then
 * fifteen more matches run and the measurement is repeated. Troubles such as crashes, sleep and
 * failing backends are attached to the matches as data, and one loop plays them all. After the
 * quit, the logs are searched for uncaught errors and the story for leaked secrets.
 */
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import { expect, test } from 'vitest';
import { growthOf, measureAtRest, totalOf } from './evening/at-rest';
import { type LolMode, playerReconnects, playLol } from './evening/lol-match';
import { playTft } from './evening/tft-match';
import {
  backendsFail,
  clientCrashes,
  clientRestarts,
  machineNaps,
  machineSleepsLong,
  overlayCrashes,
  type Troubles,
} from './evening/troubles';
import { beginStory } from './harness/begin-story';
import { openLolPage } from './harness/lol';
import { OVERLAY_STORY } from './harness/overlay-player';
import type { PageDriver } from './harness/page-driver';
import { placesWithSecrets } from './harness/secrets';
import type { Story } from './harness/story';

type Match = Troubles & { mode: LolMode | 'tft' };

/**
 * What the app loads once per mode is loaded in this round, before the first measurement, and so
 * does not count as growth.
 */
const EVERY_MODE_ONCE: Match[] = [
  { mode: 'ranked' },
  { mode: 'aram', before: clientRestarts },
  { mode: 'tft', during: overlayCrashes },
  { mode: 'arena', backends: 'fail' },
  { mode: 'mayhem', before: machineSleepsLong },
  { mode: 'ranked', during: playerReconnects },
];

/**
 * Each block has all five modes once, so no mode weighs more than another in the growth.
 */
const THREE_MORE_OF_EACH: Match[] = [
  { mode: 'ranked', during: clientCrashes },
  { mode: 'aram', during: overlayCrashes },
  { mode: 'tft', before: backendsFail, during: machineNaps, staysOpen: true },
  { mode: 'arena', during: playerReconnects },
  { mode: 'mayhem', during: machineNaps },

  { mode: 'ranked', backends: 'stumble', during: overlayCrashes },
  { mode: 'aram', before: backendsFail, during: machineNaps },
  { mode: 'tft', backends: 'stumble', during: clientRestarts },
  { mode: 'arena', backends: 'stumble', during: clientCrashes },
  { mode: 'mayhem', backends: 'stumble', during: playerReconnects },

  { mode: 'ranked', backends: 'fail' },
  { mode: 'aram', during: playerReconnects },
  { mode: 'tft', before: machineSleepsLong, backends: 'fail' },
  { mode: 'arena', during: overlayCrashes },
  { mode: 'mayhem', during: clientRestarts },
];

/**
 * With the m and g flags, each match is a whole line of the log, so a failed check shows the
 * complete message.
 */
const UNCAUGHT = /^.*(uncaughtException|unhandledRejection|renderer-error|renderer-unhandled-rejection).*$/gm;

async function play(story: Story, main: PageDriver, matches: Match[]): Promise<void> {
  for (const [index, { mode, ...troubles }] of matches.entries()) {
    try {
      await troubles.before?.(story);
      // The stumbling ends with the try block, even if the match throws, and so never reaches the
      // next match. For other matches the value is null, which using accepts.
      using _stumbling = troubles.backends === 'stumble' ? story.standIns.backends.stumble() : null;
      await (mode === 'tft' ? playTft(story, troubles) : playLol(story, main, mode, troubles));
    } catch (cause) {
      // The message tells which match failed, as in "match 3 of 6 (tft) went wrong", and the cause
      // keeps the original error.
      throw new Error(`match ${index + 1} of ${matches.length} (${mode}) went wrong`, { cause });
    }
  }
}

function uncaughtErrors(story: Story): string[] {
  return story.logNames().flatMap((name) => story.log(name).match(UNCAUGHT) ?? []);
}

test(
  'through an evening of troubles every match gets its help, and the app ends no heavier',
  { timeout: 20 * MINUTE },
  async ({ annotate }) => {
    const story = await beginStory(OVERLAY_STORY);
    await story.start();
    const main = await openLolPage(story);

    await play(story, main, EVERY_MODE_ONCE);
    const early = await measureAtRest(story);
    await play(story, main, THREE_MORE_OF_EACH);
    // The first measurement is handed to the second one, and both are compared name by name below.
    const late = await measureAtRest(story, early);

    const changes = objectKeys(early).map(
      (name) => `${name} ${totalOf(early[name])} → ${totalOf(late[name])}`,
    );
    await annotate(changes.join(', '));
    // A soft check lets the test go on, so growth does not hide what the logs have to tell.
    expect.soft(growthOf(early, late)).toEqual([]);

    // The end of the app writes out the last lines of its logs.
    await story.quit();
    // One start for the whole evening: none of the troubles may have cost the app itself a
    // restart.
    expect(story.startCount()).toBe(1);
    expect(uncaughtErrors(story)).toEqual([]);
    expect(placesWithSecrets(story)).toEqual([]);
  },
);
