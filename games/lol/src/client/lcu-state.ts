import type { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Rolename } from '../api/dynamic/enums.generated';
import { LcuFlowSessionPhase } from '../types/game-flow';
import type { LcuQueueInfo, QuickPlayChampionSlot } from './payloads';

/** A player's runes: the single ones, and the two trees that they come from. */
export interface LcuPerks {
  perkIds: number[];
  perkStyle: number;
  perkSubStyle: number;
}

export interface LcuTeamMember {
  role: Rolename;
  /** Nobody has told the player's position: the role is only that of the place in the team's list. */
  isRoleOfPlace?: boolean;
  /** 0 while none is selected; -1 in a running game when the client names none. */
  selectedChampion: number;
  /** The champion that the player has announced to the team; 0 for none. */
  pickingChampion: number;
  /** Summoner spell ids; empty in a team that was built from live data. */
  spells: number[];
  /** 0 for hidden players, for bots, and in a team that was built from live data. */
  summonerId: number;
  gameName: string | null;
  /** "name#tag". Absent or empty while it is hidden, for some players to the match's end. */
  riotId?: string;
  /** Absent until somebody tells: the running game does of everybody. */
  isBot?: boolean;
  /** It is this player's turn to pick. */
  picking: boolean;
  championLocked: boolean;
  selectedChampionSlug?: string;
  /** As the running game writes it, for a champion whom our content lacks. */
  selectedChampionName?: string;
  spellSlugs?: string[];
  perks?: LcuPerks;
}

/** Champion ids, in the order in which they were banned. */
export interface LcuBans {
  allies: number[];
  enemies: number[];
}

/** The user who is signed in to the game client. */
export interface LcuObservableSummoner {
  riotId: string | null;
  summonerId: number | null;
  region: Region | null;
  /** The client's own word for the region. */
  riotRegion: string | null;
}

/** What the game client is doing. One service owns the record; everybody else holds copies. */
export interface LcuState {
  bans: LcuBans;
  /** Finer than `flowPhase`: the steps of champion select, and whether the game has finished loading. */
  phase: LiveCompanionGamePhase | null;
  allies: LcuTeamMember[];
  enemies: LcuTeamMember[];
  matchId: number | null;
  observableSummoner: LcuObservableSummoner | null;
  queueType: GameQueueType | null;
  queueInfo: LcuQueueInfo | null;
  flowPhase: LcuFlowSessionPhase | null;
  /** As a LoL or as a TFT game. */
  isGameSupported: boolean | null;
  quickPlayChampionsSlots: QuickPlayChampionSlot[] | null;
  /** In ARAM, the champions that the team may swap for. */
  benchChampions?: number[];
}

/** A new record of a client that nothing is known of. */
export function resetState(): LcuState {
  return {
    bans: { allies: [], enemies: [] },
    phase: null,
    allies: [],
    enemies: [],
    matchId: null,
    observableSummoner: null,
    queueType: null,
    queueInfo: null,
    flowPhase: null,
    isGameSupported: null,
    quickPlayChampionsSlots: null,
  };
}

export function isGameStared({ flowPhase }: Pick<LcuState, 'flowPhase'>): boolean {
  return flowPhase === LcuFlowSessionPhase.InProgress;
}

/** For log lines that come with every change: counts in place of the teams. */
export function summarizeState(state: LcuState): object {
  const { flowPhase, phase, queueType, matchId, allies, enemies, bans } = state;
  return {
    flowPhase,
    phase,
    queueId: state.queueInfo?.id,
    queueType,
    matchId,
    allies: allies.length,
    enemies: enemies.length,
    bans: bans.allies.length + bans.enemies.length,
  };
}
