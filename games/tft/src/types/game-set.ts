import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { text } from '@corvantile/corv-shared/web-config/config-forms';

/** A season of TFT, with champions, traits and mechanics of its own. A half set renews one in mid-season. */
export const GameSet = {
  SET_1: 'set1',
  SET_2: 'set2',
  SET_3: 'set3',
  SET_3_5: 'set3-5',
  SET_4: 'set4',
  SET_4_5: 'set4-5',
  SET_5: 'set5',
  SET_5_5: 'set5-5',
  SET_6: 'set6',
  SET_6_5: 'set6-5',
  SET_7: 'set7',
  SET_7_5: 'set7-5',
  SET_8: 'set8',
  SET_8_5: 'set8-5',
  SET_9: 'set9',
  SET_9_5: 'set9-5',
  SET_10: 'set10',
  SET_11: 'set11',
  SET_12: 'set12',
  SET_13: 'set13',
  SET_14: 'set14',
  SET_15: 'set15',
  SET_16: 'set16',
  SET_17: 'set17',
  SET_18: 'set18',
  SET_19: 'set19',
  SET_20: 'set20',
} as const;
export type GameSet = EnumValue<typeof GameSet>;

/** The hexes of a board. */
export const GameMapSize = {
  SIZE_21: 21,
  SIZE_28: 28,
} as const;
export type GameMapSize = EnumValue<typeof GameMapSize>;

export const GameMapSlotsInRow = 7;
export const MaxChampionsOnMap = 10;
// @unused
export const MaxSameChampionsOnMap = 2;

const ALL_SETS = Object.values(GameSet);

/** The set that the game plays. The line to change on the day of a release. */
const RELEASED_SET: GameSet = GameSet.SET_19;

function neighbourOfReleased(steps: number): GameSet {
  return ALL_SETS[ALL_SETS.indexOf(RELEASED_SET) + steps] ?? RELEASED_SET;
}

function perSet<Value>(valueOf: (set: GameSet) => Value): Readonly<Record<GameSet, Value>> {
  return Object.fromEntries(ALL_SETS.map((set) => [set, valueOf(set)])) as Record<GameSet, Value>;
}

export const GameSetNumMap = perSet((set) => Number(set.replace('set', '').replace('-', '.')));

/** The game's own id of a set, with which a team-planner code ends. */
export const RiotGameSet = perSet((set) => set.replace('set', 'TFTSet').replace('-5', '_Revival'));

export const GameSetSizeMap = perSet((set) =>
  set === GameSet.SET_1 ? GameMapSize.SIZE_21 : GameMapSize.SIZE_28,
);

/** The web app's files have these names, slips included. */
// @unused
export const GameSetBackgroundImageName: Readonly<Record<GameSet, string>> = {
  set1: 'set-1-faction-wars',
  set2: 'set-2-rise-of-the-elements',
  set3: 'set-3-galaxies',
  'set3-5': 'set-3-5-galaxies',
  set4: 'set-4-fates',
  'set4-5': 'set-4-5-festival-of-beasts',
  set5: 'set-5-reckoning',
  'set5-5': 'set-5-5-down-of-heroes',
  set6: 'set-6-gizmos-gadgets',
  'set6-5': 'set-6-5-gizmos-gadgets-neon-nights',
  set7: 'set-7-dragonlands',
  'set7-5': 'set-7-5-dragonlands-uncharted-realms',
  set8: 'set-8-monsters-attack',
  'set8-5': 'set-8-5-monsters-attack-glitched-out',
  set9: 'set-9-runeterra-reforged',
  'set9-5': 'set-9-5-runeterra-reforged-horizonbound',
  set10: 'set-10-remix-rumble',
  set11: 'set-11-inkborn-fables',
  set12: 'set-12-magic-n-mayhem',
  set13: 'set-13-into-the-arcane',
  set14: 'set-14-cyber-city',
  set15: 'set-15-ko-coliseum',
  set16: 'set-16-lore-legends',
  set17: 'set-17-space-gods',
  set18: 'set-18-enchanted-wilds',
  set19: 'set-19-prismatic-tour',
  set20: 'set-20',
};

// @unused
export const PREV_GAME_SET: GameSet = neighbourOfReleased(-1);
/** An old set that the game has brought back for a while. */
export const REVIVAL_GAME_SET = null as GameSet | null;
/** The set on the game's public test server. */
// @unused
export const PBE_GAME_SET: GameSet = neighbourOfReleased(1);
/** The set whose content is being prepared before its release. */
export const PRE_EMBARGO_SET: GameSet = neighbourOfReleased(1);
/** Opens that content in the web app. A deployment sets its own. */
// @unused
export const PRE_EMBARGO_SET_CODE = text('PRE_EMBARGO_SET_CODE', '000000');

/** The sets that a user's default set may be. */
export const GameSetsAvailable: readonly GameSet[] = [RELEASED_SET, PRE_EMBARGO_SET];
export const GameSetsOutdated: readonly GameSet[] = ALL_SETS.filter(
  (set) => !GameSetsAvailable.includes(set),
);

export const GameSetsWithPowerUps: readonly GameSet[] = [GameSet.SET_15];
export const GameSetsWithUnlockables: readonly GameSet[] = [GameSet.SET_16, GameSet.SET_19];
export const GameSetsWithSpaceGods: readonly GameSet[] = [GameSet.SET_17];
export const GameSetsWithWisps: readonly GameSet[] = [GameSet.SET_18];
export const GameSetsWithAnomalies: readonly GameSet[] = [GameSet.SET_13];
export const GameSetsWithEncounters: readonly GameSet[] = [
  GameSet.SET_10,
  GameSet.SET_11,
  GameSet.SET_13,
  GameSet.SET_14,
  GameSet.SET_15,
  GameSet.SET_16,
  GameSet.SET_17,
  GameSet.SET_18,
  GameSet.SET_19,
];
export const GameSetsWithCharms: readonly GameSet[] = [GameSet.SET_12];
export const GameSetsWithHeadliners: readonly GameSet[] = [GameSet.SET_10];
export const GameSetsWithLegends: readonly GameSet[] = [GameSet.SET_9_5];
export const GameSetsWithPortals: readonly GameSet[] = [
  GameSet.SET_3_5,
  GameSet.SET_5_5,
  GameSet.SET_9_5,
  GameSet.SET_11,
  GameSet.SET_12,
];

/**
 * Read it at each use: a web window replaces it with the desktop's (`desktop-default-set.ts`). In the main
 * process and the overlays it never changes.
 */
export let DEFAULT_GAME_SET: GameSet = RELEASED_SET;

export function mutateDefaultGameSet(set: GameSet): void {
  DEFAULT_GAME_SET = set;
}

/** Does not follow a change of the default. */
// @unused
export const GameSetsProfile: readonly GameSet[] = [DEFAULT_GAME_SET];

export const WikiClassType = {
  ALL: 'all',
} as const;
export type WikiClassType = EnumValue<typeof WikiClassType>;
