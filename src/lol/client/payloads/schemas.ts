// What a record of the client must look like before the app reads it.
import type { Schema } from '@corvantile/common/utils/schema-validation';
import { QueueGameMode } from '@corvantile/game-lol/client/queue-ids';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { boolean, integer, listOf, number, oneOf, or, record, string } from './schema-words';

/**
 * Used for team members and for the flow session's selections. The default of 0 is the same value
 * that spellOrNone gives for no spell.
 */
const spells = { spell1Id: or(0, number), spell2Id: or(0, number) };

/**
 * An action without a type still passes, and normalizeAction decides whether it is kept. One
 * without its cell or champion fails the session.
 */
const ChampSelectSessionActions = record(
  { actorCellId: number, championId: number },
  {
    completed: or(false, boolean),
    type: or('', string),
    isAllyAction: or(false, boolean),
    isInProgress: or(false, boolean),
  },
);

/**
 * The position has no default, unlike the spells: normalizeMember turns a missing one into null.
 */
const ChampSelectSessionTeamMate = record(
  { championId: number, cellId: number, summonerId: number },
  { ...spells, championPickIntent: or(0, number), assignedPosition: string },
);

/**
 * The default for the timer matters, since the normalizer reads timer.phase and would throw on
 * undefined. The times, gameId and isSpectating are not described here, so the normalizer tests
 * their types itself.
 */
export const ChampionSelectSessionSchema: Schema = {
  $id: 'champ-select-session',
  ...record(
    {
      actions: listOf(listOf(ChampSelectSessionActions)),
      myTeam: listOf(ChampSelectSessionTeamMate),
      theirTeam: listOf(ChampSelectSessionTeamMate),
    },
    {
      timer: or({}, record({}, { phase: string })),
      benchChampions: listOf(record({ championId: number })),
    },
  ),
};

/**
 * Nothing is required, so a player with no known member at all still passes and becomes an empty
 * record.
 */
const TeamMate = record(
  {},
  {
    summonerId: number,
    summonerName: string,
    summonerInternalName: string,
    gameCustomization: record({}, { perks: string }),
    selectedPosition: string,
  },
);

/**
 * A phase outside the enum refuses the whole session. A missing game mode becomes CLASSIC and so
 * does not count as unknown, and the selections default to an empty list because the normalizer
 * maps over them.
 */
export const GameFlowSessionSchema: Schema = {
  $id: 'game-flow-session',
  ...record({
    phase: oneOf(Object.values(LcuFlowSessionPhase)),
    gameData: record(
      {
        gameId: number,
        queue: record({ id: number }, { type: string, gameMode: or(QueueGameMode.CLASSIC, string) }),
        teamOne: listOf(TeamMate),
        teamTwo: listOf(TeamMate),
      },
      { playerChampionSelections: or([], listOf(record({ championId: number }, spells))) },
    ),
  }),
};

export const PerksInventorySchema: Schema = {
  $id: 'perks-inventory-schema',
  ...record({}, { canAddCustomPage: boolean }),
};

/**
 * Shared by the schema for one page and the schema for the list, so a change here affects both.
 */
const perksPage = record(
  {
    id: number,
    isEditable: boolean,
    name: string,
    primaryStyleId: number,
    selectedPerkIds: listOf(number),
    subStyleId: number,
  },
  {
    autoModifiedSelections: listOf(number),
    current: boolean,
    isActive: boolean,
    isDeletable: boolean,
    isTemporary: boolean,
    isValid: boolean,
    lastModified: number,
    order: number,
    quickPlayChampionIds: listOf(number),
    recommendationChampionId: number,
  },
);

export const PerksPageDataSchema: Schema = { $id: 'perks-page-data', ...perksPage };

export const PerksPagesDataSchema: Schema = { $id: 'perks-pages-data', ...listOf(perksPage) };

/**
 * Null is named as a type of its own, so a slot without perks is valid as it stands.
 */
export const PlayerSlotsSchema: Schema = {
  $id: 'player-slots',
  ...listOf(record({ championId: number }, { perks: { type: ['string', 'null'] } })),
};

/**
 * UNSELECTED must stay in this list for normalizeSlot to receive it and turn it into NONE.
 */
const quickPlaySlot = record(
  { championId: number },
  {
    positionPreference: or(
      'NONE',
      oneOf(['BOTTOM', 'MIDDLE', 'TOP', 'JUNGLE', 'UTILITY', 'NONE', 'UNSELECTED']),
    ),
  },
);

/**
 * The keys are queue ids and cannot be listed beforehand, so additionalProperties applies the slot
 * list to the value of every key.
 */
export const QuickPlaySettingsUpdateSchema: Schema = {
  $id: 'quick-play-settings-update',
  ...record({
    data: record({ slotsByQueueId: { type: 'object', additionalProperties: listOf(quickPlaySlot) } }),
  }),
};

/**
 * The web region needs its default because normalizeRegionLocale calls split on it, which would
 * throw on undefined.
 */
export const RegionLocaleSchema: Schema = {
  $id: 'region-locale',
  ...record({}, { webRegion: or('', string), region: string }),
};

/**
 * The game name and tag line are left to normalizeCurrentSummoner, which logs the one that is
 * missing.
 */
export const SummonerSchema: Schema = {
  $id: 'summoner',
  ...record({ summonerId: integer }, { accountId: integer, profileIconId: integer, summonerLevel: integer }),
};
