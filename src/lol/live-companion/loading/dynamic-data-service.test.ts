/*
 * Tests what happens to questions about players while the backend has asked for a pause: they are
 * answered soon after it, or given up when the match ends. Both tests start from `busyBackend`,
 * which leaves one refused question and nine later ones waiting, and then move the clock by hand.
 */
import { VirtualQueue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { LcTeamKind } from '@corvantile/game-lol/types/game-flow';
import { PLAYERS } from '@corvantile/stand-ins/lol/data-set/players';
import { backendsBed } from '@corvantile/testing/backends-bed';
import { expect, test, vi } from 'vitest';
import { riotIdOf } from '../live-companion.fixture';
import { LolDynamicDataServiceImpl } from './dynamic-data-service';

const OPERATION = 'LolLcTeamSummonerDynamicData';

/** Ten players are asked about, and the first question is answered with a wish for half a minute's pause. */
async function busyBackend() {
  const { clock, backends, gql, asked } = await backendsBed();
  const connection = await gql.getConnection('lol-gql-dynamic-data-Connection');
  // The service gets this one connection, opened beforehand, whenever it asks.
  const service = new LolDynamicDataServiceImpl({ getConnection: async () => connection }, clock);
  backends.misbehave(OPERATION, {
    instead: () => new Response('{}', { status: 429, headers: { 'retry-after': '30' } }),
  });
  const answers: unknown[] = [];
  const ask = (index: number) =>
    service
      .loadTeamSummonerDynamicData(
        {
          riotId: riotIdOf(PLAYERS[index]!),
          region: PLAYERS[index]!.region,
          role: 'MID',
          teamKind: LcTeamKind.ALLY,
          isBot: false,
          shouldLoadCounterPicks: false,
        },
        VirtualQueue.RANKED_SOLO,
        index,
      )
      .then((answer) => answers.push(answer));
  void ask(0);
  // The first question has to reach the backend before `behave`, or it would get a normal answer
  // and there would be no pause.
  await vi.waitFor(() => expect(asked(OPERATION)).toHaveLength(1));
  backends.behave(OPERATION);
  for (let index = 1; index < 10; index++) void ask(index);
  return { clock, service, answers, asked: () => asked(OPERATION).length };
}

test('a pause that the backend asks for holds up no player for longer than that', async () => {
  const { clock, answers } = await busyBackend();
  // One second more than the pause of 30, which leaves that second for all ten answers.
  await clock.advance(31_000);
  await vi.waitFor(() => expect(answers).toHaveLength(10));
  // A failed load gives null as well, so the count of ten alone would prove little.
  expect(answers).not.toContain(null);
});

test('what still waits at the end of the match is not asked any more', async () => {
  const { clock, service, answers, asked } = await busyBackend();
  // Ten of the 30 seconds have passed, so the questions are still waiting.
  await clock.advance(10_000);
  service.endMatch();
  await clock.advance(60_000);
  // The ten promises end with null instead of staying open, and the one request counted is the
  // refused first.
  expect([answers, asked()]).toEqual([Array(10).fill(null), 1]);
});
