/*
 * Reports to Mixpanel how the import of a build went, once for a success and once for a failure
 * with the status of its three parts. Roles and status numbers become readable texts on the way,
 * and missing or unknown values get a fallback text. Both events share the same role and queue
 * properties.
 */
import type { AnalyticsProps } from '@corvantile/corv-shared/common/types/analytics-client.types';
import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { Rolename } from '../api/dynamic/enums.generated';
import type {
  LcuGameItemsImportStatus,
  LcuRunesImportStatus,
  LcuSpellsImportStatus,
} from '../types/build-import';

/**
 * The key type admits null, so a missing role can be looked up without a check. It finds nothing
 * and ends as Unknown.
 */
const ROLE_TEXTS = new Map<Nullable<Rolename>, string>([
  [Rolename.ADC, 'Bottom'],
  [Rolename.JUNGLE, 'Jungle'],
  [Rolename.MID, 'Mid'],
  [Rolename.SUPPORT, 'Support'],
  [Rolename.TOP, 'Top'],
]);

// By the number of the status; the three kinds of import share the first four.
const COMMON_STATUS_TEXTS = ['Skipped', 'Pending', 'Success', 'Internal error'];
/**
 * The place in the list is the status number, so the order must follow the enums. From 4 on the
 * lists differ: 4 is "Invalid perks count" here but "Game path not found" for items.
 */
const RUNES_STATUS_TEXTS = [...COMMON_STATUS_TEXTS, 'Invalid perks count', 'Riot api error'];
const SPELLS_STATUS_TEXTS = [...COMMON_STATUS_TEXTS, 'Invalid spells count', 'No game session'];
const GAME_ITEMS_STATUS_TEXTS = [...COMMON_STATUS_TEXTS, 'Game path not found', 'Empty blocks list'];

/** Writing a build into the game client. */
export const liveCompanion = {
  buildImported(
    buildRolename: Nullable<Rolename>,
    playerRolename: Nullable<Rolename>,
    queueType: Nullable<string>,
  ): void {
    Mixpanel.trackEvent('Build imported', importProps(buildRolename, playerRolename, queueType));
  },
  buildImportError(
    buildId: Nullable<string | number>,
    runesStatus: Nullable<LcuRunesImportStatus>,
    spellsStatus: Nullable<LcuSpellsImportStatus>,
    gameItemsStatus: Nullable<LcuGameItemsImportStatus>,
    buildRolename: Nullable<Rolename>,
    playerRolename: Nullable<Rolename>,
    queueType: Nullable<string>,
  ): void {
    Mixpanel.trackEvent('Build import error', {
      [EventProp.BuildID]: buildId,
      [EventProp.RunesImportStatus]: statusText(RUNES_STATUS_TEXTS, runesStatus),
      [EventProp.SpellsImportStatus]: statusText(SPELLS_STATUS_TEXTS, spellsStatus),
      [EventProp.GameItemsImportStatus]: statusText(GAME_ITEMS_STATUS_TEXTS, gameItemsStatus),
      ...importProps(buildRolename, playerRolename, queueType),
    });
  },
};

/**
 * The player's role and the build's role are sent apart, so an import for another role than the
 * one played stays visible. The queue type goes out as it came, null included.
 */
function importProps(
  buildRolename: Nullable<Rolename>,
  playerRolename: Nullable<Rolename>,
  queueType: Nullable<string>,
): AnalyticsProps {
  return {
    [EventProp.GameRole]: mapRolename(playerRolename),
    [EventProp.ImportRole]: mapRolename(buildRolename),
    [EventProp.GameType]: queueType,
  };
}

function mapRolename(rolename: Nullable<Rolename>): string {
  return ROLE_TEXTS.get(rolename) ?? 'Unknown';
}

function statusText(texts: readonly string[], status: Nullable<number>): string {
  // A null status becomes -1, which no list holds, and so gives "Empty import result". Status 0 is
  // kept by ?? and gives "Skipped". A number past the end, such as 6, also falls back.
  return texts[status ?? -1] ?? 'Empty import result';
}
