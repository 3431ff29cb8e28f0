import { withCopies } from '../../kit/with-copies';
import { type Augment, AUGMENTS } from './augments';
import { type Champion, CHAMPIONS } from './champions';
import { type Item, ITEMS } from './items';
import { type Rune, RUNES } from './runes';

/** The lists whose length makes the app's work. Builds and guides follow from a champion. */
export interface LolDataSet {
  /** The names of those who play, but of whom the backend has no profile. */
  unknownPlayers?: readonly string[];
  champions: readonly Champion[];
  items: readonly Item[];
  runes: readonly Rune[];
  augments: readonly Augment[];
}

export const LOL_DATA_SET: LolDataSet = {
  champions: CHAMPIONS,
  items: ITEMS,
  runes: RUNES,
  augments: AUGMENTS,
};

/** Above every id of the set, so that a copy's id is its own. */
const ID_STEP = 1_000_000;

/** For benchmarks: the set, followed by numbered copies until each list is as long as the real game's. */
export function realSizeDataSet(): LolDataSet {
  return {
    champions: filled(CHAMPIONS, 170, (champion, round) => ({
      alias: `${champion.alias}${round}`,
      slug: `${champion.slug}${round}`,
      abilities: champion.abilities.map((ability) => ({
        ...ability,
        slug: ability.slug.replace('-', `${round}-`),
      })),
    })),
    items: filled(ITEMS, 700, (item, round) => ({
      buildsFrom: item.buildsFrom.map((id) => id + round * ID_STEP),
    })),
    runes: filled(RUNES, 80, (rune, round) => ({ slug: `${rune.slug}${round}` })),
    augments: filled(AUGMENTS, 250, () => ({})),
  };
}

function filled<Entry extends { riotId: number; name: string }>(
  originals: readonly Entry[],
  length: number,
  changesOf: (original: Entry, round: number) => Partial<Entry>,
): Entry[] {
  return withCopies(originals, length, (original, round) => ({
    ...original,
    riotId: original.riotId + round * ID_STEP,
    name: `${original.name} ${round}`,
    ...changesOf(original, round),
  }));
}
