/*
 * Runs the controller against a test bed of backends and records what its merges make of the
 * companion's state. Every change is written down as the list of active challenges, or as null
 * when there is none. The tests dispatch a message on the bus and then wait for the record or the
 * log, as the sender gets no answer.
 */
import type { EventKey } from '@corvantile/framework/keys';
import { LOL_IPC_MESSAGE as Message } from '@corvantile/game-lol/types/ipc-messages';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { eventually } from '../../client/client-link.fixture';
import { backendsBed, companionOf } from '../backends.fixture';
import { LolChallengeControllerImpl } from './challenge-controller';

async function setUp() {
  const bed = await backendsBed();
  const state = companionOf({}).viewState();
  const published: unknown[] = [];
  const controller = new LolChallengeControllerImpl(
    bed.bus,
    bed.gql,
    {
      applyChange: (change) =>
        published.push(
          change(state)?.player.activeChallenges?.map(({ id, status }) => `${id} ${status}`) ?? null,
        ),
    },
    bed.clock,
  );
  await bed.own(controller).onGameStarted();
  return { ...bed, published };
}

test("each action's answer goes into the state", async () => {
  const { bus, published } = await setUp();
  // The steps build on each other, since the merges change one state in place. Activating the
  // second challenge replaces the first, and the last pause finds nothing to update after the
  // cancellation, yet still publishes the unchanged null.
  const steps: [EventKey<[string]>, string, string[] | null][] = [
    [Message.LOL_LC_CHALLENGE_ACTIVATE, 'untouched', ['my-untouched ACTIVE']],
    [Message.LOL_LC_CHALLENGE_ACTIVATE, 'harvest', ['my-harvest ACTIVE']],
    [Message.LOL_LC_CHALLENGE_PAUSE, 'my-harvest', ['my-harvest PAUSED']],
    [Message.LOL_LC_CHALLENGE_RESUME, 'my-harvest', ['my-harvest ACTIVE']],
    [Message.LOL_LC_CHALLENGE_ACKNOWLEDGE, 'my-harvest', ['my-harvest ACKNOWLEDGED']],
    [Message.LOL_LC_CHALLENGE_RESTART, 'my-harvest', ['my-harvest ACTIVE']],
    [Message.LOL_LC_CHALLENGE_CANCEL, 'my-harvest', null],
    [Message.LOL_LC_CHALLENGE_PAUSE, 'my-harvest', null],
  ];
  for (const [message, id, active] of steps) {
    bus.dispatchEvent(message, id);
    await eventually(() => expect(published).toHaveLength(1));
    // Taking the entry out matters: left in, it would satisfy the next step's wait at once.
    expect(published.pop()).toEqual(active);
  }
});

test('an action that fails publishes nothing', async () => {
  const { bus, published, whileRefused } = await setUp();
  await whileRefused('ActivateChallenge', () => {
    bus.dispatchEvent(Message.LOL_LC_CHALLENGE_ACTIVATE, 'harvest');
    return eventually(() => expect(loggedText()).toContain('unable to Activate challenge mutation'));
  });
  // Checked after the failure is logged; earlier, an empty record would prove nothing.
  expect(published).toEqual([]);
});
