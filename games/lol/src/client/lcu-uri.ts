import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { event } from '@corvantile/framework/keys';
import type {
  LcuChampSelectSession,
  LcuCurrentSummoner,
  LcuFlowSession,
  LcuMatchmakingSearch,
  LcuQuickPlaySettings,
  LcuReadyCheck,
  LcuRegionLocale,
  LolApiPerksPageData,
} from './payloads';

/** The client's resources that the app follows. Each path is also the event that carries its normalized content. */
export const LcuUri = {
  REGION_LOCALE: event<[LcuRegionLocale]>('/riotclient/region-locale'),
  CURRENT_SUMMONER: event<[LcuCurrentSummoner]>('/lol-summoner/v1/current-summoner'),
  FLOW_SESSION: event<[LcuFlowSession]>('/lol-gameflow/v1/session'),
  CHAMP_SELECT_SESSION: event<[LcuChampSelectSession]>('/lol-champ-select/v1/session'),
  LOBBY_BUILDER_CHAMP_SELECT_SESSION: event<[LcuChampSelectSession]>(
    '/lol-lobby-team-builder/champ-select/v1/session',
  ),
  /** The rune page that the next match begins with. */
  CURRENT_PERKS_PAGE: event<[LolApiPerksPageData]>('/lol-perks/v1/currentpage'),
  MATCHMAKING_SEARCH: event<[LcuMatchmakingSearch]>('/lol-matchmaking/v1/search'),
  MATCHMAKING_READY_CHECK: event<[LcuReadyCheck]>('/lol-matchmaking/v1/ready-check'),
  // These two hold a placeholder, so no event ever bears them.
  MATCH_DETAILS: event<[unknown]>('/lol-match-history/v1/games/{gameId}'),
  MATCH_TIMELINE: event<[unknown]>('/lol-match-history/v1/game-timelines/{gameId}'),
  /** The older path of the next one. */
  SWIFTPLAY_SETTINGS_UPDATE: event<[LcuQuickPlaySettings]>('/lol-settings/v1/account/lol-quick-play'),
  SWIFTPLAY_PREFERENCES: event<[LcuQuickPlaySettings]>(
    '/lol-settings/v2/account/LCUPreferences/lol-quick-play',
  ),
} as const;
export type LcuUri = EnumValue<typeof LcuUri>;
