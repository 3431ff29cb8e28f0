// What a record of the client must look like before the app reads it.
import type { Schema } from '@corvantile/common/utils/schema-validation';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { boolean, integer, listOf, number, oneOf, record, string } from './schema-words';

// A whole match hangs on the two sessions, so words that the client has gained pass here. The normalizers drop them.
const position = { type: ['string', 'null'] };
const championSelection = { championId: number, spell1Id: number, spell2Id: number };

const ChampSelectSessionActions = record(
  { actorCellId: number, championId: number, completed: boolean, type: string },
  { isAllyAction: boolean, isInProgress: boolean },
);

const ChampSelectSessionTeamMate = record(
  { ...championSelection, cellId: number, championPickIntent: number, summonerId: number },
  { assignedPosition: position },
);

export const ChampionSelectSessionSchema: Schema = {
  $id: 'champ-select-session',
  ...record(
    {
      actions: listOf(listOf(ChampSelectSessionActions)),
      myTeam: listOf(ChampSelectSessionTeamMate),
      theirTeam: listOf(ChampSelectSessionTeamMate),
    },
    {
      timer: record({ phase: string }),
      benchChampions: listOf(record({ championId: number })),
    },
  ),
};

const TeamMate = record(
  {},
  {
    summonerId: number,
    summonerName: string,
    summonerInternalName: string,
    gameCustomization: record({}, { perks: string }),
    selectedPosition: position,
  },
);

export const GameFlowSessionSchema: Schema = {
  $id: 'game-flow-session',
  ...record({
    phase: oneOf(Object.values(LcuFlowSessionPhase)),
    gameData: record({
      gameId: number,
      playerChampionSelections: listOf(record(championSelection)),
      queue: record({ id: number }, { type: string, gameMode: string }),
      teamOne: listOf(TeamMate),
      teamTwo: listOf(TeamMate),
    }),
  }),
};

export const PerksInventorySchema: Schema = {
  $id: 'perks-inventory-schema',
  ...record({ canAddCustomPage: boolean }),
};

const perksPage = record(
  {
    autoModifiedSelections: listOf(number),
    current: boolean,
    id: number,
    isActive: boolean,
    isDeletable: boolean,
    isEditable: boolean,
    isValid: boolean,
    lastModified: number,
    name: string,
    order: number,
    primaryStyleId: number,
    selectedPerkIds: listOf(number),
    subStyleId: number,
  },
  { isTemporary: boolean, quickPlayChampionIds: listOf(number), recommendationChampionId: number },
);

export const PerksPageDataSchema: Schema = { $id: 'perks-page-data', ...perksPage };

export const PerksPagesDataSchema: Schema = { $id: 'perks-pages-data', ...listOf(perksPage) };

export const PlayerSlotsSchema: Schema = {
  $id: 'player-slots',
  ...listOf(record({ championId: number }, { perks: { type: ['string', 'null'] } })),
};

const quickPlaySlot = record({
  championId: number,
  positionPreference: oneOf(['BOTTOM', 'MIDDLE', 'TOP', 'JUNGLE', 'UTILITY', 'NONE', 'UNSELECTED']),
});

export const QuickPlaySettingsUpdateSchema: Schema = {
  $id: 'quick-play-settings-update',
  ...record({
    data: record({ slotsByQueueId: { type: 'object', additionalProperties: listOf(quickPlaySlot) } }),
  }),
};

export const RegionLocaleSchema: Schema = { $id: 'region-locale', ...record({ webRegion: string }) };

export const SummonerSchema: Schema = {
  $id: 'summoner',
  ...record(
    { displayName: string, summonerId: integer },
    { accountId: integer, profileIconId: integer, summonerLevel: integer },
  ),
};
