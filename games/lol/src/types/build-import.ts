import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

// The numbers reach the web app in the live companion's state.

export const LcuRunesImportStatus = {
  SKIPPED: 0,
  PENDING: 1,
  SUCCESS: 2,
  /** Also when no editable rune page is left. */
  INTERNAL_ERROR: 3,
  /** A rune page has exactly nine perks. */
  INVALID_PERKS_COUNT: 4,
  RIOT_API_ERROR: 5,
} as const;
export type LcuRunesImportStatus = EnumValue<typeof LcuRunesImportStatus>;

export const LcuSpellsImportStatus = {
  SKIPPED: 0,
  PENDING: 1,
  SUCCESS: 2,
  INTERNAL_ERROR: 3,
  INVALID_SPELLS_COUNT: 4,
  /** The player is not in a champion select. */
  NO_GAME_SESSION: 5,
} as const;
export type LcuSpellsImportStatus = EnumValue<typeof LcuSpellsImportStatus>;

export const LcuGameItemsImportStatus = {
  SKIPPED: 0,
  PENDING: 1,
  SUCCESS: 2,
  INTERNAL_ERROR: 3,
  GAME_PATH_NOT_FOUND: 4,
  EMPTY_BLOCKS_LIST: 5,
} as const;
export type LcuGameItemsImportStatus = EnumValue<typeof LcuGameItemsImportStatus>;

export const ImportType = {
  AUTO: 'Auto',
  MANUAL: 'Manual',
} as const;
export type ImportType = EnumValue<typeof ImportType>;
