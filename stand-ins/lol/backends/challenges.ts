/*
 * Plays the part of the backend that keeps a player's challenges. Its fields and mutations share
 * one attempt, held in memory by the book they came from: activating creates it, and the other
 * mutations only change its status.
 */
import { type Caller, requireSignIn } from '../../backends/graphql-backends';

function challenge(id: string, name: string, skill: string, metric: string, description: string) {
  return {
    id,
    name,
    tier: 'GOLD',
    roles: ['MID', 'ADC'],
    backgroundSlug: skill,
    skills: [{ skill, name: skill, metrics: [{ slug: metric, name: metric }] }],
    conditions: { constraints: [{ name: 'games', value: '3' }], objectives: [{ name: metric, description }] },
  };
}

const CHALLENGES = [
  challenge('harvest', 'Harvest', 'farming', 'csm', 'Take 7 minions a minute.'),
  challenge('lamplighter', 'Lamplighter', 'vision', 'wardsPlaced', 'Place 12 wards.'),
  challenge('untouched', 'Untouched', 'survivability', 'deaths15', 'Stay alive for the first 15 minutes.'),
];

interface Attempt {
  id: string;
  status: string;
  challenge: (typeof CHALLENGES)[number];
}

/** The signed-in player's challenges, of which one at a time is attempted. */
export function challengeBook() {
  let attempt: Attempt | undefined;

  // Makes a mutation that sets one status, whatever the former was. It needs a signed-in caller
  // and the current attempt's id; without an attempt any id gives `NOT_FOUND`.
  const changeTo =
    (status: string) =>
    ({ input }: { input: { playerChallengeId: string } }, caller: Caller) => {
      requireSignIn(caller);
      if (attempt?.id !== input.playerChallengeId) throw new Error('NOT_FOUND');
      return (attempt = { ...attempt, status });
    };

  return {
    playerFields: {
      // A cancelled attempt is hidden but kept, so its id is still accepted by the mutations.
      challenges: () => (attempt && attempt.status !== 'CANCELLED' ? [attempt] : []),
      // Without a limit, `slice` gives the whole list.
      recommendedChallenges: ({ filter }: { filter?: { limit?: number } }) =>
        CHALLENGES.slice(0, filter?.limit),
    },
    mutations: {
      activate({ input }: { input: { challengeId: string } }, caller: Caller) {
        requireSignIn(caller);
        const chosen = CHALLENGES.find(({ id }) => id === input.challengeId);
        if (!chosen) throw new Error('NOT_FOUND');
        // Takes the place of any former attempt, whose id then no longer fits unless it was the
        // same challenge. `harvest` becomes `my-harvest`.
        return (attempt = { id: `my-${chosen.id}`, status: 'ACTIVE', challenge: chosen });
      },
      pause: changeTo('PAUSED'),
      resume: changeTo('ACTIVE'),
      restart: changeTo('ACTIVE'),
      cancel: changeTo('CANCELLED'),
      acknowledge: changeTo('ACKNOWLEDGED'),
    },
  };
}
