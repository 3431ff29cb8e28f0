/*
 * Publishes the search second by second, then the ready check, and removes both a second before
 * champion select. The player's answer arrives as a client event and is merged into the same ready
 * check that the timer updates.
 */
import { dispose } from '@corvantile/framework/disposable';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { Track } from '../../scripted-games/match-timeline';
import type { GameClient } from '../client/game-client';
import { everySecond, type Match } from './script';

/** The search for a match and the ready check. A player who has not answered by its end accepts in the client. */
export function matchmakingTrack({ mode, scenes }: Match, client: GameClient): Track {
  const { resources } = client;
  // Replaced at each change, never altered in place, so an object already published keeps its
  // values.
  let readyCheck = {
    declinerIds: [],
    dodgeWarning: 'None',
    playerResponse: 'None',
    state: 'Invalid',
    suppressUx: false,
    timer: 0,
  };
  const publishSearch = (timeInQueue: number) =>
    resources.set(LcuUri.MATCHMAKING_SEARCH, {
      dodgeData: { dodgerId: 0, state: 'Invalid' },
      errors: [],
      estimatedQueueTime: 29.096,
      isCurrentlyInQueue: true,
      queueId: mode.queue.id,
      readyCheck,
      searchState: 'Searching',
      timeInQueue,
    });
  // Merging keeps an answer in place while later seconds change only the timer.
  const publishReadyCheck = (change: Partial<typeof readyCheck>) =>
    resources.set(LcuUri.MATCHMAKING_READY_CHECK, (readyCheck = { ...readyCheck, ...change }));
  const answers = client.on('readyCheckAnswered', (accepted) =>
    publishReadyCheck({ playerResponse: accepted ? 'Accepted' : 'Declined' }),
  );
  const end = () => {
    dispose(answers);
    resources.delete(LcuUri.MATCHMAKING_READY_CHECK);
    resources.delete(LcuUri.MATCHMAKING_SEARCH);
  };
  // With `ready-check` at -280 and `champ-select` at -270 this is -271, so the timer runs from 0
  // to 8.
  const allReady = scenes['champ-select'] - 1;
  // At `allReady` the final state is listed before `end`, which deletes it; the other way round it
  // would stay behind in the client.
  return {
    cues: [
      ...everySecond(scenes.search, scenes['ready-check'], publishSearch),
      ...everySecond(scenes['ready-check'], allReady, (timer) =>
        publishReadyCheck({ state: 'InProgress', timer }),
      ),
      [allReady, () => publishReadyCheck({ playerResponse: 'Accepted', state: 'EveryoneReady' })],
      [allReady, end],
    ],
    end,
  };
}
