// What the game client tells, in the form that the app reads after it has checked and normalized it.
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LcuFlowSessionPhase } from '../types/game-flow';
import type {
  ChampSelectSessionActionType,
  LcuChampSelectSessionPhase,
  TeamMatePosition,
} from './champ-select';
import type { QueueGameMode, QueueType } from './queue-ids';

export interface LcuRegionLocale {
  webRegion: Region;
  /** The client's own word, unchecked. */
  region?: string;
}

export interface LcuCurrentSummoner {
  gameName: string;
  tagLine: string;
  summonerId: number;
  profileIconId?: number;
  accountId?: number;
  summonerLevel?: number;
}

export interface SummonerWithIcon extends Omit<LcuCurrentSummoner, 'summonerId' | 'profileIconId'> {
  icon: string | null;
  region: Region;
}

export interface LcuQueueInfo {
  id: number;
  /** Null only in a TFT session, for a queue whose type has no name. */
  type: QueueType | null;
  gameMode: QueueGameMode;
  /** The client named a queue that the app does not know, and a common one stands in its place. */
  unknownQueueSetToDefault: boolean;
}

export interface LcuChampionSelection {
  championId: number;
  spell1Id: number;
  spell2Id: number;
}

export interface LcuFlowPlayer {
  summonerId?: number;
  championId?: number;
  summonerInternalName?: string;
  /** `perks` is a JSON text. */
  gameCustomization?: { perks?: string };
  selectedPosition?: TeamMatePosition;
  gameName?: string;
}

/** Where the client stands between lobby and end screen. Game id and teams come only late in champion select. */
export interface LcuFlowSession {
  phase: LcuFlowSessionPhase;
  gameData: {
    gameId: number;
    playerChampionSelections: LcuChampionSelection[];
    teamOne: LcuFlowPlayer[];
    teamTwo: LcuFlowPlayer[];
    queue: LcuQueueInfo;
  };
}

/** A cell is a seat in champion select. In every id, 0 means none or hidden. */
export interface LcuChampSelectMember extends LcuChampionSelection {
  assignedPosition: TeamMatePosition | null;
  cellId: number;
  championPickIntent: number;
  /** 0 for bots and hidden players. */
  summonerId: number;
  isHidden?: boolean;
}

export interface LcuChampSelectAction {
  actorCellId: number;
  championId: number;
  completed: boolean;
  isAllyAction: boolean;
  isInProgress: boolean;
  type: ChampSelectSessionActionType;
}

export interface LcuChampSelectSession {
  actions: LcuChampSelectAction[];
  myTeam: LcuChampSelectMember[];
  theirTeam: LcuChampSelectMember[];
  phase: LcuChampSelectSessionPhase;
  /** In ms since the epoch. Left out where the client doesn't tell. */
  phaseEndsAt?: number;
  /** The champions that an ARAM player can swap the dealt one for. */
  benchChampions?: number[];
  /** The match that this selection is for. Absent where the client has none. */
  gameId?: number;
  /** The user has a spectator's seat in a custom game. */
  isSpectating?: boolean;
}

/** In quick play a player chooses champions and positions before the search, instead of in champion select. */
export interface QuickPlayChampionSlot {
  championId: number;
  positionPreference: Exclude<TeamMatePosition, 'LANE'> | 'NONE';
}

export interface LcuQuickPlaySettings {
  data: { slotsByQueueId: Map<number, QuickPlayChampionSlot[]> };
}

/** Unchecked, and with further members. */
export interface LcuMatchmakingSearch {
  /** In seconds. */
  timeInQueue: number;
  estimatedQueueTime?: number;
}

/** The question "a match is found, do you accept?". Unchecked. */
export interface LcuReadyCheck {
  /** Seconds since it was asked. */
  timer: number;
  declinerIds: number[];
  dodgeWarning: string;
  state: string;
  suppressUx: boolean;
  playerResponse: string;
}

/** A rune page, as the client stores it. */
export interface LolApiPerksPageData {
  autoModifiedSelections?: number[];
  current?: boolean;
  id: number;
  isActive?: boolean;
  isDeletable?: boolean;
  isEditable: boolean;
  isValid?: boolean;
  lastModified?: number;
  name: string;
  order?: number;
  primaryStyleId: number;
  selectedPerkIds: number[];
  subStyleId: number;
  /** Needs no room among the pages that the account owns. */
  isTemporary?: boolean;
  /** The champions of quick play that the user plays with it. */
  quickPlayChampionIds?: number[];
  /** The champion that the client itself has filled the page for; 0 for none. */
  recommendationChampionId?: number;
}

/** One of the champions that the user has chosen in a quick-play lobby. Its other members are the client's own. */
export interface LcuPlayerSlot {
  championId: number;
  /** A JSON text of `LcuPerks`. */
  perks?: Nullable<string>;
  [member: string]: unknown;
}
