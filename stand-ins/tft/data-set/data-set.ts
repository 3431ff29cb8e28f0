/*
 * Gathers the set's lists into one object and can build a much longer version of it for
 * benchmarks. The enlarged version grows items and augments first, then champions, then
 * compositions, because each later list points into the earlier ones. Those links are found by
 * position, which ties the code to the layout of the grown lists: the originals first, then one
 * whole round of copies after another.
 */
import { withCopies } from '../../kit/with-copies';
import { type Augment, AUGMENTS } from './augments';
import { type Champion, CHAMPIONS } from './champions';
import {
  COMMUNITY_COMPOSITIONS,
  type Composition,
  MEASURED_COMPOSITIONS,
  META_COMPOSITIONS,
  OWN_COMPOSITIONS,
} from './compositions';
import { type Item, ITEMS } from './items';
import { ALL_PLAYERS, type Player } from './players';

/** The lists that a story or benchmark may exchange. */
export interface TftDataSet {
  /**
   * The lists are read-only, but their records are shared with the modules that define them, so
   * exchange a list instead of editing a record in it.
   */
  champions: readonly Champion[];
  items: readonly Item[];
  augments: readonly Augment[];
  metaCompositions: readonly Composition[];
  communityCompositions: readonly Composition[];
  ownCompositions: readonly Composition[];
  measuredCompositions: readonly Composition[];
  /** The backend has a profile of these alone. */
  players: readonly Player[];
}

/**
 * Refers to the constants themselves and copies nothing.
 */
export const TFT_DATA_SET: TftDataSet = {
  champions: CHAMPIONS,
  items: ITEMS,
  augments: AUGMENTS,
  metaCompositions: META_COMPOSITIONS,
  communityCompositions: COMMUNITY_COMPOSITIONS,
  ownCompositions: OWN_COMPOSITIONS,
  measuredCompositions: MEASURED_COMPOSITIONS,
  players: ALL_PLAYERS,
};

/** For benchmarks: the set, followed by numbered copies until each list is as long as the app ever asks for. */
export function realSizeDataSet(): TftDataSet {
  // Must be complete before the champions are copied, as copyIn reads its length and positions. A
  // copied item still lists the original components in buildsFrom.
  const items = withCopies(ITEMS, 400, gameRecordCopy);
  const augments = withCopies(AUGMENTS, 400, gameRecordCopy);
  // Copies refer to copies, so that the compositions spread over the whole set.
  const champions = withCopies(CHAMPIONS, 200, (champion, round) => ({
    ...gameRecordCopy(champion, round),
    items: champion.items.map((item) => copyIn(items, ITEMS, item, round)),
  }));
  // Compositions have no API name, so they are numbered only. Each copy gets new arrays for team
  // and augments, and the original keeps its own.
  const compositionCopy = (composition: Composition, round: number) => ({
    ...numbered(composition, round),
    team: composition.team.map((champion) => copyIn(champions, CHAMPIONS, champion, round)),
    augments: composition.augments.map((augment) => copyIn(augments, AUGMENTS, augment, round)),
  });
  return {
    champions,
    items,
    augments,
    metaCompositions: withCopies(META_COMPOSITIONS, 200, compositionCopy),
    communityCompositions: withCopies(COMMUNITY_COMPOSITIONS, 30, compositionCopy),
    ownCompositions: withCopies(OWN_COMPOSITIONS, 30, compositionCopy),
    measuredCompositions: withCopies(MEASURED_COMPOSITIONS, 20, compositionCopy),
    players: ALL_PLAYERS,
  };
}

/**
 * For round 2, fenwick becomes fenwick-2 and Fenwick becomes Fenwick 2. All other fields are
 * shared with the original, including nested objects such as an ability.
 */
function numbered<Record extends { slug: string; name: string }>(original: Record, round: number): Record {
  return { ...original, slug: `${original.slug}-${round}`, name: `${original.name} ${round}` };
}

/**
 * Appends the round to the API name too, without a hyphen: TFT18_Fenwick becomes TFT18_Fenwick2.
 */
function gameRecordCopy<Record extends Champion | Item | Augment>(original: Record, round: number): Record {
  return { ...numbered(original, round), riotapi: `${original.riotapi}${round}` };
}

function copyIn<Record>(
  all: readonly Record[],
  originals: readonly Record[],
  original: Record,
  round: number,
): Record {
  // Leaves out a last, partial round, where the wanted copy might not exist. With 27 originals in
  // a list of 400 there are 14 whole rounds, so round 15 wraps to 15 % 14 = 1, and the first
  // original maps to index 27. The original is found by identity and must be one of the originals,
  // as indexOf would otherwise give -1 and select a wrong record.
  const wholeRounds = Math.floor(all.length / originals.length);
  return all[(round % wholeRounds) * originals.length + originals.indexOf(original)]!;
}
