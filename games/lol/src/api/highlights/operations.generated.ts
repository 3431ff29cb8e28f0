// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * Only video and preview must be present. The other keys may be left out, undefined or null.
 */
export type LolHighlightInput = {
  /**
   * Record<string, never> admits no property values, so {} is what a typed caller can pass here
   * and for preview.
   */
  video: Record<string, never>;
  preview: Record<string, never>;
  id?: string | number | null | undefined;
  cdnId?: string | null | undefined;
  matchId?: string | number | null | undefined;
  region?: Region | null | undefined;
  gameQueueType?: VirtualQueue | null | undefined;
  patch?: string | null | undefined;
  riotId?: string | null | undefined;
  gameName?: string | null | undefined;
  tagLine?: string | null | undefined;
  summonerName?: string | null | undefined;
  championSlug?: string | null | undefined;
  playerTeam?: TeamKind | null | undefined;
  /**
   * Entries of both team lists are typed as bare objects, so the compiler does not check their
   * fields.
   */
  alliesTeam?: Array<object> | null | undefined;
  enemiesTeam?: Array<object> | null | undefined;
  participatedSummonerNames?: Array<string> | null | undefined;
  participatedSummonerRiotIDs?: Array<string> | null | undefined;
  /** In seconds since 1970. */
  dateAt?: number | null | undefined;
  duration?: number | null | undefined;
  startedAt?: number | null | undefined;
  startedAtGameSecond?: number | null | undefined;
  positivityType?: PositivityType | null | undefined;
  score?: number | null | undefined;
  tags?: Array<string> | null | undefined;
  damageDealt?: object | null | undefined;
  damageReceived?: object | null | undefined;
  description?: string | null | undefined;
  isDescriptionPlaceholder?: boolean | null | undefined;
  shared?: boolean | null | undefined;
  /**
   * The nested object has its own shared flag beside the top-level one; nothing in the types ties
   * the two together.
   */
  flags?: LolHighlightFlags | null | undefined;
};

export type LolHighlightFlags = {
  isContent?: boolean | null | undefined;
  shared?: boolean | null | undefined;
};

/**
 * This union repeats the strings of the const object in the enums file. The two match by
 * structure, so a member added to one must be added to the other too.
 */
export type PositivityType =
  | 'NEGATIVE'
  | 'POSITIVE'
  | 'UNKNOWN';

export type Region =
  | 'ALL'
  | 'BR'
  | 'EUNE'
  | 'EUW'
  | 'JP'
  | 'KR'
  | 'LAN'
  | 'LAS'
  | 'ME'
  | 'NA'
  | 'OCE'
  | 'PBE'
  | 'PH'
  | 'RU'
  | 'SG'
  | 'TH'
  | 'TR'
  | 'TW'
  | 'UNKNOWN'
  | 'VN';

export type TeamKind =
  | 'BLUE'
  | 'RED';

export type VirtualQueue =
  | 'ARAM'
  | 'ARENA'
  | 'BLIND_PICK'
  | 'NEXUS_BLITZ'
  | 'NORMAL_BLIND'
  | 'NORMAL_DRAFT'
  | 'OTHER'
  | 'QUICK_PLAY'
  | 'RANKED_FLEX'
  | 'RANKED_SOLO'
  | 'SCOUTING_GROUNDS'
  | 'SWIFTPLAY'
  | 'UNKNOWN';

export type LolHighlightUploadMutationVariables = Exact<{
  data: LolHighlightInput;
}>;


/**
 * Both levels can be null, so read data.lol?.uploadHighlight?.UUID. Once uploadHighlight is
 * present, its three strings are not null.
 */
export type LolHighlightUploadMutation = { lol: { uploadHighlight: { UUID: string, videoURL: string, thumbnailURL: string } | null } | null };

/**
 * The variable is called data but is handed to the server as the input argument, so callers pass {
 * data: ... }.
 */
export const LolHighlightUploadMutationQuery: GqlDocument<LolHighlightUploadMutation, LolHighlightUploadMutationVariables> = "mutation LolHighlightUploadMutation($data:LolHighlightInput!){lol{uploadHighlight(input:$data){UUID videoURL thumbnailURL}}}";
