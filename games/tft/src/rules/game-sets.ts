// Every few months the game replaces all its champions and traits: a new set. These rules tell which set a
// version of the game plays, and what that set has.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { semverStringComparator, sortBy } from '@corvantile/corv-shared/common/utils/sorting';
import {
  DEFAULT_GAME_SET,
  GameSet,
  GameSetsAvailable,
  GameSetsOutdated,
  GameSetsWithAnomalies,
  GameSetsWithCharms,
  GameSetsWithEncounters,
  GameSetsWithHeadliners,
  GameSetsWithLegends,
  GameSetsWithPortals,
  GameSetsWithPowerUps,
  GameSetsWithSpaceGods,
  GameSetsWithUnlockables,
  GameSetsWithWisps,
  PRE_EMBARGO_SET,
} from '../types/game-set';
import type { MaybeList } from './content';

/** The game version from which each set is played, also a set that is newer than this app. */
export type GameSetMapping = Partial<Record<string, string>>;

/** Accepts also a set that is newer than this app. */
export function isGameSetName(name: Nullable<string>): name is string {
  return /^set\d+(-\d+)?$/.test(name ?? '');
}

export function processGameSetMapping(
  entries: MaybeList<{ gameSet?: Nullable<string>; minGameVersion?: Nullable<string> }>,
): GameSetMapping {
  const mapping: GameSetMapping = {};
  for (const { gameSet, minGameVersion } of entries?.filter(isDef) ?? [])
    if (isGameSetName(gameSet) && isDef(minGameVersion)) mapping[gameSet] = minGameVersion;
  return mapping;
}

/** The newest set that the version has reached. */
export function mapTftSet(mapping: GameSetMapping, gameVersion: string): string | null {
  const newestFirst = sortBy(Object.keys(mapping), (set) => mapping[set], semverStringComparator);
  const isReached = (set: string) => mapping[set] && semverStringComparator(gameVersion, mapping[set]) >= 0;
  return newestFirst.find(isReached) ?? null;
}

/** "15.12.700.1234" gives "15.12". */
export function formatGameVersion(gameVersion: Nullable<string>): string | null {
  return gameVersion?.split('.', 2).join('.') || null;
}

/** How the dynamic backend names a set: "set9-5" gives "9-5". */
export function getStringByGameSet(gameSet: GameSet): string;
export function getStringByGameSet(gameSet: string): string | null;
export function getStringByGameSet(gameSet: string): string | null {
  return gameSet.split('set')[1] ?? null;
}

// @unused
export function getFloatByGameSet(gameSet: GameSet): number {
  return Number.parseFloat(getStringByGameSet(gameSet).replace('-', '.'));
}

export function getGameSetByString(setString: Nullable<string>): GameSet {
  return validateStrEnumValue(GameSet, `set${setString}`) ?? DEFAULT_GAME_SET;
}

export function isValidGameSet(value: unknown): value is GameSet {
  return [...GameSetsOutdated, ...GameSetsAvailable, PRE_EMBARGO_SET].some(
    (set) => isDef(set) && set === value,
  );
}

const isOneOf = (sets: readonly GameSet[]) => (gameSet: Nullable<GameSet>) =>
  isDef(gameSet) && sets.includes(gameSet);

// @unused
export const isUnlockablesAvailableInSet = isOneOf(GameSetsWithUnlockables);
// @unused
export const isSpaceGodsAvailableInSet = isOneOf(GameSetsWithSpaceGods);
// @unused
export const isWispsAvailableInSet = isOneOf(GameSetsWithWisps);
export const isPowerUpsAvailableInSet = isOneOf(GameSetsWithPowerUps);
// @unused
export const isAnomaliesAvailableInSet = isOneOf(GameSetsWithAnomalies);
export const isHeadlinersAvailableInSet = isOneOf(GameSetsWithHeadliners);
// @unused
export const isLegendsAvailableInSet = isOneOf(GameSetsWithLegends);
// @unused
export const isPortalsAvailableInSet = isOneOf(GameSetsWithPortals);
// @unused
export const isEncountersAvailableInSet = isOneOf(GameSetsWithEncounters);
// @unused
export const isCharmsAvailableInSet = isOneOf(GameSetsWithCharms);
