import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { OVERRIDE_QUEUE_ID } from '../data-set/patches';
import type { Player } from '../data-set/players';

/** The backend serves the revival's queue with an older set. */
export const QUEUES = { ranked: QueueId.TFT_RANKED, revival: OVERRIDE_QUEUE_ID };
export type ModeName = keyof typeof QUEUES;

/** Stage and round, such as "3-2". */
export type Round = `${number}-${number}`;

export const ROUND_SECONDS = 50;

/** Stage 1 has four rounds and every later one seven. The player wins in the last. */
export const ROUNDS = [4, 7, 7, 7, 7, 3].flatMap((count, stage) =>
  Array.from({ length: count }, (_, round): Round => `${stage + 1}-${round + 1}`),
);

export function startOfRound(round: Round): number {
  if (!ROUNDS.includes(round)) throw new Error(`${round} is neither a scene nor a round`);
  return ROUNDS.indexOf(round) * ROUND_SECONDS;
}

/** How far into its round the player takes an augment or an item. */
export const CHOICE_SECONDS = 15;

/** How far into each round the player buys the shop's first champion. */
const PURCHASE_SECONDS = 25;

const LENGTH = ROUNDS.length * ROUND_SECONDS;

/** Before the match it is the first, and after it the last. */
export function roundAt(time: number): Round {
  return ROUNDS[Math.floor(Math.max(0, time) / ROUND_SECONDS)] ?? ROUNDS.at(-1)!;
}

export const hasBoughtAt = (time: number) => time % ROUND_SECONDS >= PURCHASE_SECONDS;

/** The moments that have a name, in seconds on the game's clock, which is at 0 when round 1-1 begins. */
export const SCENES = {
  /** The game has started, and the player has chosen a queue. */
  menu: -60,
  search: -50,
  'ready-check': -35,
  loading: -25,
  /** All eight players are known. */
  lobby: startOfRound('1-1'),
  browse: startOfRound('1-3'),
  recommend: startOfRound('2-2'),
  /** The second offer of augments is open. */
  augments: startOfRound('3-2'),
  /** The player has taken the first of them, and the shop holds two champions that are on the board. */
  shop: startOfRound('3-2') + CHOICE_SECONDS,
  guide: startOfRound('3-5'),
  /** Five items are on offer in the shop's place. */
  items: startOfRound('3-7'),
  anomaly: startOfRound('4-6'),
  /** Only the revival's set has them. */
  'power-ups': startOfRound('5-1'),
  'last-round': LENGTH - ROUND_SECONDS,
  'end-of-game': LENGTH,
  'back-in-menu': LENGTH + 15,
};
export type Scene = keyof typeof SCENES;

/** What the tracks of one match share. */
export interface Match {
  readonly queueId: number;
  readonly matchId: number;
  /** In the order of their places at the end. */
  readonly players: readonly Player[];
  readonly scenes: typeof SCENES;
  time: number;
}
