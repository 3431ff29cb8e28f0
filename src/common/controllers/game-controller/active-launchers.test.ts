import { setImmediate } from 'node:timers/promises';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { sentReports } from '@corvantile/testing/recorded-output';
import { expect, it } from 'vitest';
import { manifestOf } from '../../ngf/ngf.fixture';
import { ActiveLaunchers } from './active-launchers';

/** Manifests are written `<game> <version>`. One whose version ends in "-broken" cannot be started. */
function setUp() {
  const started: string[] = [];
  const matches = new Map<string, PromiseWithResolvers<void>>();
  const launchers = new ActiveLaunchers((manifest) => ({
    manifest,
    start() {
      if (manifest.version.endsWith('-broken')) throw new Error('broken');
      started.push(`${manifest.game} ${manifest.version}`);
    },
    waitForStop: async () => matches.get(manifest.game)?.promise,
    [Symbol.dispose]() {},
  }));
  return {
    launchers,
    started,
    running: () =>
      ['a', 'b', 'c'].flatMap((game) =>
        launchers.manifestOf(game) ? `${game} ${launchers.manifestOf(game)?.version}` : [],
      ),
    async sync(...list: string[]) {
      void launchers.syncAllManifests(list.map(parse));
      await setImmediate();
    },
    play: (game: string) => matches.set(game, Promise.withResolvers()),
    async endMatch(game: string) {
      matches.get(game)?.resolve();
      await setImmediate();
    },
  };
}

function parse(text: string): GameManifest {
  const [game, version] = text.split(' ');
  return manifestOf({ game, version });
}

it('replaces a launcher only by a newer one, and stops a game that has left the list', async () => {
  const { started, running, sync } = setUp();
  await sync('a 1.1', 'b 1.1', 'c 1.1');
  await sync('a 1.0', 'b 1.1', 'c 1.2');
  expect(started).toEqual(['a 1.1', 'b 1.1', 'c 1.1', 'c 1.2']);
  await sync('a 1.0');
  expect(running()).toEqual(['a 1.1']);
});

it('leaves a match its launcher, and then takes the newest manifest without going through those between', async () => {
  const { started, running, sync, play, endMatch } = setUp();
  await sync('a 1');
  play('a');
  await sync('a 2');
  await sync('a 3');
  expect(running()).toEqual(['a 1']);
  await endMatch('a');
  expect(started).toEqual(['a 1', 'a 3']);
});

it('never applies the rest of an old list after a newer one', async () => {
  const { running, sync, play, endMatch } = setUp();
  await sync('a 1', 'b 1');
  play('a');
  await sync('a 2', 'b 2');
  await sync('a 2', 'c 1');
  await endMatch('a');
  expect(running()).toEqual(['a 2', 'c 1']);
});

it('changes the games that are not being played at once', async () => {
  const { running, sync, play, endMatch } = setUp();
  await sync('a 1', 'b 1');
  play('a');
  await sync('a 2', 'b 2', 'c 1');
  expect(running()).toEqual(['a 1', 'b 2', 'c 1']);
  await endMatch('a');
  expect(running()).toEqual(['a 2', 'b 2', 'c 1']);
});

it('lets other work have its turn, however long the list is', async () => {
  const { launchers, started } = setUp();
  const games = Array.from({ length: 1000 }, (_, index) => `game-${index} 1`);
  const starting = launchers.syncAllManifests(games.map(parse));
  await setImmediate();
  expect(started.length).toBeLessThan(games.length);
  await starting;
  expect(started).toEqual(games);
});

it.each([
  ['a 1', ['a 1', 'b 1'], []],
  ['a 1-broken', ['b 1'], ['Fallback manifest also failed for a.']],
])('falls back once to the default manifest %s', async (fallback, expected, laterReports) => {
  const { launchers, running, sync } = setUp();
  launchers.setFallbacks(new Map([['a', parse(fallback)]]));
  await sync('a 2-broken', 'b 1');
  expect(running()).toEqual(expected);
  expect(sentReports().map(({ message }) => message)).toEqual(['Game a bootstrap failed:', ...laterReports]);
});
