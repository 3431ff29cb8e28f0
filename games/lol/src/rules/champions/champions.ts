/*
 * Turns champions from the content store into records whose required fields are certain to be
 * there, and filters lists of them. Common connecting resolves the references and drops a champion
 * that lacks an essential field, while a flawed type or difficulty just becomes null. The live
 * companion's variant runs on top of that result and adds its own slug form and power spikes. A
 * last helper splits damage into two slices for display.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { firstItem } from '@corvantile/corv-shared/common/utils/list';
import { LolChampionArenaRankFilter, type Rolename } from '../../api/dynamic/enums.generated';
import type {
  ChampionCommonFragment,
  ChampionDataFragment,
  ChampionDifficultyFragment,
} from '../../api/static/operations.generated';
import {
  firstRecordOf,
  hasSlugAndName,
  type MaybeSlugAndName,
  recordsOf,
  type Replace,
  type SlugAndName,
  type With,
} from '../content';
import { type ConnectedAbility, isConnectedChampionCommonAbility } from './abilities';
import { type PowerSpikes, validateChampionPowerSpike } from './power-spikes';

/**
 * Connecting does not read the two omitted fields, so fragments that lack them are accepted as
 * well.
 */
type ChampionContent = Omit<ChampionCommonFragment, 'title' | 'isInFreeRotation'>;
/**
 * Taken from the champion's own type, so that connected abilities keep whatever fields its query
 * asked for.
 */
type AbilityOf<Champion extends ChampionContent> = NonNullable<Champion['abilities']>[number]['flatData'];

export type ConnectedCommonChampion<Champion extends ChampionContent = ChampionCommonFragment> = Replace<
  Champion,
  SlugAndName & {
    riotId: number;
    type: SlugAndName | null;
    difficulty: With<ChampionDifficultyFragment, 'slug' | 'name' | 'color'> | null;
    abilities: ConnectedAbility<AbilityOf<Champion>>[];
  }
>;

export type ConnectedLcChampion = Replace<
  ConnectedCommonChampion<ChampionDataFragment>,
  { powerSpikes: PowerSpikes | null }
>;

/**
 * Just the name is required. An entry without one of the other fields fails when that criterion is
 * given.
 */
export interface ChampionListEntry {
  name: string;
  isInFreeRotation?: Nullable<boolean>;
  roles?: Nullable<readonly Rolename[]>;
  type?: Nullable<{ slug: string }>;
  difficulty?: Nullable<{ slug: string }>;
}

export interface DamageSlice {
  color: string;
  name: string;
  /** In percent. */
  value: number;
}

export const isConnectedChampionType = hasSlugAndName;

/**
 * Returns the same object with a narrower type, not a copy.
 */
export function connectChampionType<Type extends MaybeSlugAndName>(
  type: Nullable<Type>,
): (Type & SlugAndName) | null {
  return isConnectedChampionType(type) ? type : null;
}

export function isConnectedChampionDifficulty<
  Difficulty extends MaybeSlugAndName & { color?: Nullable<string> },
>(difficulty: Nullable<Difficulty>): difficulty is Difficulty & SlugAndName & { color: string } {
  return hasSlugAndName(difficulty) && Boolean(difficulty.color);
}

/** Our editors' difficulty takes the place of the game's own, even when it is incomplete. */
export function connectCommonChampion<Champion extends ChampionContent>(
  champion: Champion,
): ConnectedCommonChampion<Champion> | null {
  const { slug, name, riotId } = champion;
  const abilities = recordsOf<AbilityOf<Champion>>(champion.abilities).filter(
    isConnectedChampionCommonAbility,
  );
  // An id of 0 is valid, so it is tested with `isDef`, whereas an empty slug or name is refused.
  // Abilities are counted after the incomplete ones are gone, so a champion with nothing but
  // incomplete abilities is dropped too.
  if (!slug || !name || !isDef(riotId) || abilities.length === 0) return null;

  // The choice falls on whether a custom record exists, before its fields are checked. Checking
  // first would bring back the game's difficulty whenever the editors' lacks, say, a colour.
  const difficulty = firstRecordOf(champion.customDifficulty) ?? firstRecordOf(champion.difficulty);
  // The spread has to come first, so that the resolved fields replace the raw references of the
  // same names.
  return {
    ...champion,
    slug,
    name,
    riotId,
    type: connectChampionType(firstRecordOf(champion.type)),
    difficulty: isConnectedChampionDifficulty(difficulty) ? difficulty : null,
    abilities,
  };
}

/** The live companion knows champions by their slugs in lower case. */
export function connectLcChampion(champion: ChampionDataFragment): ConnectedLcChampion | null {
  const connected = connectCommonChampion(champion);
  if (!connected) return null;
  // Content holds the spikes as a list, of which the first entry counts. When it does not
  // validate, the champion is kept with null.
  const powerSpikes = validateChampionPowerSpike(firstItem(champion.powerSpikes));
  // Code that compares this slug with one from `connectCommonChampion` has to allow for the case:
  // "Karma" there is "karma" here.
  return { ...connected, slug: connected.slug.toLowerCase(), powerSpikes };
}

/** An empty criterion lets every champion pass. */
// @unused
export function filterChampionsList<Entry extends ChampionListEntry>(
  champions: Nullable<readonly Entry[]>,
  name?: Nullable<string>,
  role?: Nullable<Rolename>,
  difficultySlug?: Nullable<string>,
  typeSlug?: Nullable<string>,
  isFreeOnly?: Nullable<boolean>,
): Entry[] | undefined {
  // Absent champions give undefined, which a caller can tell from an empty list, where nothing
  // matched. The name matches anywhere and in either case, so "mu" finds Amumu; the slugs must be
  // equal.
  return champions?.filter(
    (champion) =>
      (!isFreeOnly || champion.isInFreeRotation) &&
      (!name || champion.name.toLowerCase().includes(name.toLowerCase())) &&
      (!role || champion.roles?.includes(role)) &&
      (!typeSlug || champion.type?.slug === typeSlug) &&
      (!difficultySlug || champion.difficulty?.slug === difficultySlug),
  );
}

// @unused
export function validateChampionRankArenaFilter(value: Nullable<string>): LolChampionArenaRankFilter | null {
  return validateStrEnumValue(LolChampionArenaRankFilter, value);
}

/** Damage is either magic (AP) or physical (AD). */
export function processDamageDistribution(apPercent: number): [ap: DamageSlice, ad: DamageSlice] {
  // AP comes first, and callers may rely on that order through the tuple type. AD is the rest up
  // to 100, so 35 gives 35 and 65; the argument has to lie between 0 and 100 for both slices to
  // make sense.
  return [
    { color: 'var(--general-blue-100)', name: t('AP'), value: apPercent },
    { color: 'var(--general-red-100)', name: t('AD'), value: 100 - apPercent },
  ];
}
