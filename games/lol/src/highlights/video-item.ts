import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Rolename, TeamKind, VirtualQueue } from '../api/dynamic/enums.generated';
import type { HighlightDamage, HighlightRecord } from './highlight-record';

export interface HighlightTeamEntry {
  /** Slug and name of the champion. */
  slug: string;
  name: string;
  gameName: string;
  tagLine: string;
  level: number;
  rolename: Rolename;
  items: number[];
}

type Copied =
  | 'id'
  | 'index'
  | 'matchId'
  | 'championSlug'
  | 'gameName'
  | 'tagLine'
  | 'region'
  | 'tags'
  | 'score'
  | 'description'
  | 'isDescriptionPlaceholder'
  | 'cdnId';

/** A final clip as the web app gets it. Its times are whole seconds. */
export interface VideoHighlightItem extends Pick<HighlightRecord, Copied> {
  shared: boolean;
  /** Since 1970. */
  dateAt: number;
  duration: number;
  /** In game time. */
  startedAt: number;
  videoUrl: string;
  /** The thumbnail. */
  videoBgUrl: string;
  positivityType: 'positive' | 'negative';
  alliesTeam: HighlightTeamEntry[];
  enemiesTeam: HighlightTeamEntry[];
  riotId: string;
  participatedSummonerRiotIDs?: string[];
  /** The side of the map. */
  playerTeam: TeamKind;
  gameQueueType?: VirtualQueue;
  damageDealt?: Nullable<HighlightDamage>;
  damageReceived?: Nullable<HighlightDamage>;
}

export function getHLVideoURL(matchId: number, id: string): string {
  return `app://lol/video/${matchId}/${id}`;
}

export function getHLThumbnailURL(matchId: number, id: string): string {
  return `app://lol/thumbnail/${matchId}/${id}`;
}
