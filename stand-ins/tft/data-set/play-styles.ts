/*
 * Builds the fixed list of play styles, each a plan of levels and gold by stage. A helper turns
 * short tuples, keyed by stage, into full records and derives the slug from the label, so a
 * changed label also changes the slug.
 */
import { slugOf } from './entry';

/** When to buy levels and when to spend on the shop. */
export interface PlayStyle {
  slug: string;
  label: string;
  description: string;
  levelling: {
    stage: string;
    level: number;
    preserveMoney: number;
    description: string;
    highlighted: boolean;
  }[];
}

type Step = [level: number, goldToKeep: number, advice?: string];

function playStyle(label: string, description: string, steps: Record<string, Step>): PlayStyle {
  // The steps keep the order in which they are written, since keys such as '2-1' are not integers
  // that JavaScript would move to the front. `[4, 0]` has no advice, so its description is empty
  // and it is not highlighted.
  const levelling = Object.entries(steps).map(([stage, [level, preserveMoney, advice = '']]) => ({
    stage,
    level,
    preserveMoney,
    description: advice,
    highlighted: advice !== '',
  }));
  return { slug: slugOf(label), label, description, levelling };
}

export const PLAY_STYLES: readonly PlayStyle[] = [
  playStyle('Standard', 'Level at the usual pace, and roll at level 7 or 8 for your carries.', {
    '2-1': [4, 0],
    '2-5': [5, 10],
    '3-2': [6, 30, 'Roll a little if you are losing'],
    '4-1': [7, 30],
    '4-5': [8, 10, 'Roll for your carries'],
    '6-1': [9, 0],
  }),
  playStyle(
    'Fast 8',
    'Save your gold, reach level 8 before the others, and buy the 4-cost champions first.',
    {
      '2-1': [4, 0],
      '2-5': [5, 10],
      '3-2': [6, 40, 'Level, and do not roll'],
      '3-5': [7, 30],
      '4-2': [8, 10, 'Roll for your carries'],
      '5-5': [9, 0],
    },
  ),
  playStyle(
    'Slow Roll',
    'Stay at a low level and spend only the gold above 50, until your carries have three stars.',
    {
      '2-5': [4, 20],
      '3-2': [6, 50, 'Roll down to 50 gold'],
      '4-5': [7, 30],
      '5-2': [8, 0, 'Add your last champion'],
    },
  ),
];
