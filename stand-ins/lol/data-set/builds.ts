import type { LolChampionBuildItemsListType } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { Champion, ChampionClass } from './champions';
import { ItemId as I } from './items';
import { RUNE_PAGES, type RunePage } from './runes';

export interface Build {
  runes: RunePage;
  /** In the order of buying. A situational item stands in for the one at its place among the last three. */
  items: Partial<Record<LolChampionBuildItemsListType, number[]>>;
  /** For each of the 18 levels: 1 is Q, 2 W, 3 E, 4 R. */
  skillOrder: number[];
  /** Which of the three basic abilities is completed first, second and third. */
  skillMaxOrder: number[];
}

/** Each basic ability once, then one after the other to rank five; the ultimate whenever it can be, at 6, 11 and 16. */
function skills(a: number, b: number, c: number): Pick<Build, 'skillOrder' | 'skillMaxOrder'> {
  return { skillOrder: [a, b, c, a, a, 4, a, b, a, b, 4, b, b, c, c, 4, c, c], skillMaxOrder: [a, b, c] };
}

const USUAL: Record<ChampionClass, Build> = {
  mage: {
    runes: RUNE_PAGES.burst,
    items: {
      Starter: [I.APPRENTICE_RING, I.TRINKET],
      Early: [I.LOST_PAGE, I.BOOTS],
      Core: [I.GRIMOIRE, I.MAGE_BOOTS, I.HOURGLASS],
      FullBuild: [I.STAR_CROWN, I.VOID_STAFF, I.WARDING_VEIL],
      Situational: [I.GIANT_GIRDLE, I.NIGHT_EDGE],
    },
    ...skills(1, 3, 2),
  },
  marksman: {
    runes: RUNE_PAGES.attacks,
    items: {
      Starter: [I.SQUIRE_DIRK, I.TRINKET],
      Early: [I.LONGBLADE, I.BOOTS],
      Core: [I.SUNWING, I.SWIFT_BOOTS, I.STORM_BOW],
      FullBuild: [I.REAPER, I.NIGHT_EDGE, I.BULWARK],
      Situational: [I.HOURGLASS],
    },
    ...skills(1, 2, 3),
  },
  fighter: {
    runes: RUNE_PAGES.attacks,
    items: {
      Starter: [I.SQUIRE_DIRK, I.TRINKET],
      Early: [I.LONGBLADE, I.BOOTS],
      Core: [I.REAPER, I.SWIFT_BOOTS, I.NIGHT_EDGE],
      FullBuild: [I.GIANT_GIRDLE, I.SUNWING, I.BULWARK],
      Situational: [I.STORM_BOW],
    },
    ...skills(1, 3, 2),
  },
  tank: {
    runes: RUNE_PAGES.control,
    items: {
      Starter: [I.SQUIRE_BUCKLER, I.TRINKET],
      Early: [I.MAIL_VEST, I.BOOTS],
      Core: [I.BULWARK, I.MAGE_BOOTS, I.GIANT_GIRDLE],
      FullBuild: [I.WARDING_VEIL, I.HOURGLASS, I.REAPER],
      Situational: [I.VOID_STAFF],
    },
    ...skills(2, 1, 3),
  },
};

/** The usual build has five blocks of items, the alternative four: the app reads the two forms differently. */
export function buildsOf(champion: Champion): Record<'usual' | 'alternative' | 'arena', Build> {
  const usual = USUAL[champion.class];
  const { Starter, Core = [], FullBuild, Situational } = usual.items;
  const prismatic = [I.PRISM_ORB, I.PRISM_TRIDENT, I.PRISM_MANTLE];
  return {
    usual,
    alternative: {
      runes: usual.runes === RUNE_PAGES.control ? RUNE_PAGES.attacks : RUNE_PAGES.control,
      items: { Starter, Core: Core.toReversed(), FullBuild, Situational },
      ...skills(3, 1, 2),
    },
    arena: {
      ...usual,
      items: {
        Starter: [Core[1]!],
        Core: [prismatic[0]!, Core[0]!, Core[2]!],
        FullBuild,
        Situational: prismatic.slice(1),
      },
    },
  };
}
