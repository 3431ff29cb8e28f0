/*
 * Plays 30 players with 24 questions each on one manual clock, against a backend that is down for
 * 10 minutes and then serves one request at a time. The real connector, match connections and
 * retry wrapper run over a stubbed fetch, and a call that fails is asked again through Repeats. It
 * passes if all 720 questions are answered within 15 minutes of the recovery.
 */
import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import { Repeats } from '@corvantile/framework/time/repeats';
import { sleep } from '@corvantile/framework/time/waits';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { expect, test, vi } from 'vitest';
import { DEFAULT_RETRY_CONFIG } from '../../utils/request';
import { gqlRequestWithRetryWrapper } from './gql-request';
import { GraphqlRequestConnectorImpl } from './graphql-request-connector.impl';
import { MatchConnections } from './match-connections';

const PLAYERS = 30;
const OPERATIONS = 8;
const QUESTIONS = 24;

test('a backend that all players wait for after an outage does not go down again under their requests', async () => {
  const clock = new ManualClock();
  let isDown = true;
  let isFreeAt = 0;
  // It answers one after the other, also those who have long given up.
  vi.stubGlobal('fetch', async (_url: string, { signal }: { signal: AbortSignal }) => {
    if (isDown) return new Response('', { status: 503 });
    // At three requests a second, 15 minutes have room for 2700, fewer than four for each
    // question.
    isFreeAt = Math.max(isFreeAt, clock.monotonic()) + SECOND / 3;
    await sleep(clock, isFreeAt - clock.monotonic(), signal);
    return Response.json({ data: { isThere: true } });
  });
  let answers = 0;
  for (let player = 0; player < PLAYERS; player++) {
    const connection = new GraphqlRequestConnectorImpl('https://backend.example', null, 'en_us', clock);
    const match = new MatchConnections({ getConnection: async () => connection }, clock);
    const ofMatch = await match.getConnection('lol-gql-dynamic-data-Connection');
    const repeats = new Repeats(clock);
    for (let question = 0; question < QUESTIONS; question++) {
      // Questions 0, 8 and 16 share the name Operation0 and differ in their variables alone.
      const query = `query Operation${question % OPERATIONS} { isThere }`;
      const ask = (): void => {
        const variables = { question };
        // A call that repeats a failed one sends a single request and waits 30 s for it, time
        // enough for the backend to serve 90.
        gqlRequestWithRetryWrapper(clock, ofMatch, query, variables, DEFAULT_RETRY_CONFIG, 10_000).then(
          () => answers++,
          () => repeats.later(query + question, ask),
        );
      };
      // Player 0 starts at once, player 1 after 20 s and player 29 after 9 min 40 s, so all of
      // them first ask during the outage.
      clock.after((player * 10 * MINUTE) / PLAYERS, ask);
    }
  }
  await clock.advance(10 * MINUTE);
  isDown = false;
  await clock.advance(15 * MINUTE);
  expect(answers).toBe(PLAYERS * QUESTIONS);
});
