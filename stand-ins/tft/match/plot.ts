import { AUGMENTS } from '../data-set/augments';
import { CHAMPIONS } from '../data-set/champions';
import { PLAYERS } from '../data-set/players';
import { CHOICE_SECONDS, type Round, ROUNDS, startOfRound } from './script';

/** A champion's slug and its stars. */
export type Piece = readonly [slug: string, stars: number];

interface Army {
  board: Record<string, number>;
  bench: Record<string, number>;
}

/** The player's pieces from each of these rounds on. Those of 3-2 are the ones in the game window's picture. */
const ARMIES: Record<Round, Army> = {
  '1-1': { board: {}, bench: {} },
  '1-2': { board: { brannoch: 1 }, bench: {} },
  '1-3': { board: { brannoch: 1, fenwick: 1 }, bench: { murk: 1 } },
  '2-1': { board: { brannoch: 1, fenwick: 1, gorrum: 1, ulla: 1 }, bench: { murk: 1, odrin: 1 } },
  '2-5': { board: { brannoch: 2, fenwick: 2, gorrum: 1, ulla: 1, ysolde: 1 }, bench: { murk: 1 } },
  '3-2': {
    board: { brannoch: 2, gorrum: 2, ulla: 1, fenwick: 2, ysolde: 1, kestra: 1 },
    bench: { murk: 1, nyx: 1 },
  },
  '4-1': {
    board: { brannoch: 2, gorrum: 2, ulla: 2, fenwick: 2, ysolde: 2, kestra: 1, tamsin: 1 },
    bench: { nyx: 1, ignatha: 1 },
  },
  '5-1': {
    board: { brannoch: 3, gorrum: 2, ulla: 2, fenwick: 3, ysolde: 2, kestra: 2, tamsin: 2, ignatha: 2 },
    bench: { nyx: 1 },
  },
};

const SHOP_OF_STAGE_3 = ['fenwick', 'tamsin', 'ysolde', 'odrin', 'ignatha'];
const PAINTED_AUGMENTS = ['lucky-purse', 'fair-odds', 'tailwind'];
const otherAugments = AUGMENTS.map(({ slug }) => slug).filter((slug) => !PAINTED_AUGMENTS.includes(slug));

/** The player takes the first of each. */
export const AUGMENT_OFFERS: readonly { round: Round; slugs: string[] }[] = [
  { round: '2-1', slugs: otherAugments.slice(0, 3) },
  { round: '3-2', slugs: PAINTED_AUGMENTS },
  { round: '4-2', slugs: otherAugments.slice(-3) },
];

export const ITEM_OFFER = {
  round: '3-7' as Round,
  slugs: ['sunwing', 'grimoire', 'bulwark', 'reaper', 'yew-bow'],
};

/** What the player is choosing at a time on the game's clock. */
export function offerAt(time: number): 'augments' | 'items' | undefined {
  const isOpen = ({ round }: { round: Round }) =>
    time >= startOfRound(round) && time < startOfRound(round) + CHOICE_SECONDS;
  if (isOpen(ITEM_OFFER)) return 'items';
  return AUGMENT_OFFERS.some(isOpen) ? 'augments' : undefined;
}

/** The experience that each level needs for the next. */
const XP_OF_LEVEL = [0, 2, 2, 6, 10, 20, 36, 48, 76];

/** How things stand in a round. */
export function standingIn(round: Round) {
  const index = ROUNDS.indexOf(round);
  const [since, army] = Object.entries(ARMIES).findLast(([from]) => ROUNDS.indexOf(from as Round) <= index)!;
  const board: Piece[] = Object.entries(army.board);
  // A player may field one champion for each level.
  const level = Math.max(1, board.length);
  const xpMax = XP_OF_LEVEL[level]!;
  const roundsAtLevel = index - ROUNDS.indexOf(since as Round);
  const fights = Math.max(0, index - ROUNDS.indexOf('2-1'));
  return {
    board,
    bench: Object.entries(army.bench) as Piece[],
    shop: shopIn(round, level),
    xp: {
      level,
      current_xp: Math.min(xpMax - 1, Math.floor(xpMax * 0.4) + 2 * roundsAtLevel),
      xp_max: xpMax,
    },
    gold: Math.min(54, Math.round(index * 3.5)),
    /** In the order of `PLAYERS`: each loses health faster than the one before. */
    health: PLAYERS.map((_, place) =>
      Math.max(0, Math.round(100 - fights * (2.5 + place * 0.55) - place * Math.sign(fights))),
    ),
  };
}

/** Dearer champions come with higher levels. Rounds 3-2 to 3-6 keep one shop, which the stories know. */
function shopIn(round: Round, level: number): string[] {
  if (round >= '3-2' && round <= '3-6') return SHOP_OF_STAGE_3;
  const pool = CHAMPIONS.filter(({ cost }) => cost <= Math.ceil((level + 1) / 2));
  return SHOP_OF_STAGE_3.map((_, slot) => pool[(ROUNDS.indexOf(round) * 7 + slot * 3) % pool.length]!.slug);
}
