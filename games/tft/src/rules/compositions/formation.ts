// A formation is a board as the dynamic backend sends it: slugs on slot numbers.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { TftFormationFragment, TftPositionFragment } from '../../api/dynamic/operations.generated';
import type { TftConnectedChampion } from '../champions';
import { findAll, type Finder } from '../content';
import type { TftGameItem } from '../items/items';
import type { TftSynergy } from '../synergies';
import {
  type CompBuilderSlot,
  type CompBuilderState,
  genEmptyCompBuilderSlot,
  getEmptyCompBuilderState,
} from './board';

export type RawFormation = Partial<Received<TftFormationFragment>>;
type Position = Received<TftPositionFragment>;

/** A champion as one composition plays it. */
export interface CompChampion extends TftConnectedChampion {
  carryItems?: TftGameItem[] | null;
  /** 3 for one that is meant to reach three stars; fewer are not worth a mention. */
  level?: number | null;
  hasAnomaly: boolean;
  hasPowerUp: boolean;
}

/** The lists are in the formation's order. */
export interface FormationBoard {
  compBuilderState: CompBuilderState;
  compChampions: CompChampion[];
  /** Those with items. */
  carryChampions: CompChampion[];
  /** Those that the composition cannot do without. */
  coreChampions: CompChampion[];
}

/** What it takes of a set to read its formations. */
export interface FormationSources {
  findChampionBySlug: Finder<TftConnectedChampion>;
  findGameItemBySlug: Finder<TftGameItem>;
  /** The two lists are searched only for summoned units. */
  champions: Nullable<readonly TftConnectedChampion[]>;
  synergies: Nullable<readonly TftSynergy[]>;
}

const THREE_STARS = 3;

export function getCompBuilderStateFromFormation(
  formation: Nullable<RawFormation>,
  sources: FormationSources,
  withChampionsLevels = false,
): FormationBoard {
  const positions = formation?.positions?.filter(isDef) ?? [];
  const cores = formation?.coreChampions?.filter(isDef).filter(championSlugOf) ?? [];
  const { mapState } = getEmptyCompBuilderState();
  const compChampions: CompChampion[] = [];
  for (const position of positions) {
    const placed = placedChampion(position, sources);
    if (placed?.champion) compChampions.push(compChampionOf(placed.champion, placed, withChampionsLevels));
    const id = slotOf(position);
    if (id)
      mapState[id] = {
        ...(mapState[id] ?? genEmptyCompBuilderSlot(String(id))),
        ...placed,
        ...placedSummon(position, positions, sources),
      };
  }
  return {
    compBuilderState: {
      mapState,
      coreChampions: cores.map(slotOf).filter(isDef).map(String),
      meta: formation?.chosen?.slug ? { cs: [formation.chosen.slug] } : null,
    },
    compChampions,
    carryChampions: compChampions.filter(({ carryItems }) => carryItems?.length),
    coreChampions: cores
      .map((core) => sources.findChampionBySlug(championSlugOf(core)))
      .filter(isDef)
      .map((champion) => ({ ...champion, carryItems: null, hasAnomaly: false, hasPowerUp: false })),
  };
}

type PlacedChampion = Pick<
  CompBuilderSlot,
  'champion' | 'items' | 'championLevel' | 'hasAnomaly' | 'hasPowerUp'
>;

/** A champion that the set lacks still leaves its items and stars on the slot. */
function placedChampion({ champion: placed }: Position, sources: FormationSources): PlacedChampion | null {
  if (!placed?.champion?.slug) return null;
  const champion = sources.findChampionBySlug(placed.champion.slug) ?? null;
  const headlinerSynergy = findBySlug(placed.headlinerSynergy, champion?.synergies);
  return {
    // No copy where it would be the same: the set's own record crosses to a page only once.
    champion: champion && headlinerSynergy ? { ...champion, headlinerSynergy } : champion,
    items: findAll(placed.items, sources.findGameItemBySlug),
    championLevel: placed.level ?? null,
    hasAnomaly: Boolean(placed.hasAnomaly),
    hasPowerUp: Boolean(placed.hasPowerUp),
  };
}

function compChampionOf(
  champion: TftConnectedChampion,
  { items, championLevel, hasAnomaly, hasPowerUp }: PlacedChampion,
  withLevel: boolean,
): CompChampion {
  const level = withLevel && championLevel === THREE_STARS ? THREE_STARS : null;
  return { ...champion, carryItems: items, level, hasAnomaly, hasPowerUp };
}

/** A unit is summoned either by a champion or by a synergy. */
function placedSummon(
  { summon }: Position,
  positions: readonly Position[],
  { champions, synergies, findGameItemBySlug }: FormationSources,
): Partial<CompBuilderSlot> | null {
  if (!summon?.slug) return null;
  const isSummoned = (entry: Nullable<{ unit: { slug: string } }>) => entry?.unit.slug === summon.slug;
  const owner = champions?.find(({ summonedUnits }) => isSummoned(summonedUnits));
  const summoning =
    owner?.summonedUnits ?? synergies?.flatMap(({ summonedUnits }) => summonedUnits ?? []).find(isSummoned);
  if (!summoning) return null;
  const ownerPosition = owner && positions.find((position) => championSlugOf(position) === owner.slug);
  return {
    summonedUnit: summoning.unit,
    items: findAll(summon.items, findGameItemBySlug),
    summonedUnitBindToSlot: ownerPosition ? slotOf(ownerPosition) : null,
  };
}

function championSlugOf({ champion }: Position): Nullable<string> {
  return champion?.champion?.slug;
}

function slotOf({ coordinates }: Position): number | null {
  return Number(coordinates) || null;
}
