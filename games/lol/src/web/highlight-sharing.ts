/*
 * Decides which clips may be uploaded and turns a clip into the input that the highlights backend
 * takes. The two steps are independent: `formatVideoHighlightItemForUpload` filters and returns a
 * copy or null, while `mapHighlightMetadataForSharing` converts whatever it gets and checks
 * nothing. A caller that wants the filter must therefore run it first. Nothing here sends a
 * request or changes the clip passed in.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { PositivityType, VirtualQueue } from '../api/highlights/enums.generated';
import type { LolHighlightInput } from '../api/highlights/operations.generated';
import type { HighlightTagSlug } from '../highlights/tags';
import type { HighlightTeamEntry, VideoHighlightItem } from '../highlights/video-item';
import type { LcQueueRank } from '../live-companion/lc-player';
import { ChampionRankOrder } from '../rules/sorting';
import { LolSummonerRank } from '../types/ranks';

export const positivityTypeMap = { positive: PositivityType.POSITIVE, negative: PositivityType.NEGATIVE };

/**
 * Serves both as a tier to compare with and as a key of `ChampionRankOrder`, so it must have a
 * place there.
 */
const MIN_ALLOWED_RANK = LolSummonerRank.GOLD;
/** The lowest division: they count down from 4 to 1. */
const MINIMUM_GOLD_RANK_FOR_UPLOAD = 4;
/**
 * Typed as plain strings so that `includes` accepts any queue name a clip may carry.
 */
const AVAILABLE_QUEUE_FOR_UPLOAD: readonly string[] = [
  VirtualQueue.NORMAL_DRAFT,
  VirtualQueue.RANKED_SOLO,
  VirtualQueue.RANKED_FLEX,
];
const MINIMUM_SCORE_FOR_UPLOAD = 3.5;
const AVAILABLE_TAGS_FOR_UPLOAD: readonly HighlightTagSlug[] = [
  'duel',
  'double-kill',
  'triple-kill',
  'quadra-kill',
  'penta-kill',
  'first-blood-positive',
  'first-blood-negative',
  'pick-off',
  'skirmish',
  'solo-kill',
  'teamfight',
];
/** Early fights are small, and so are their scores. */
const MINIMUM_EARLY_GAME_SCORE_FOR_UPLOAD = 0.9;
/**
 * Both tags are in the longer list too, so an early duel that scores 3.5 passes by either rule.
 */
const AVAILABLE_EARLY_GAME_TAGS_FOR_UPLOAD: readonly HighlightTagSlug[] = ['duel', 'skirmish'];

const IDENTIFYING = ['matchId', 'gameQueueType', 'championSlug', 'gameName', 'tagLine', 'region'] as const;

/**
 * Looser than the upload filter, which wants truthy values and so also refuses an empty tag line.
 */
export function isValidHighlightForSharing(highlight: VideoHighlightItem): boolean {
  return IDENTIFYING.every((field) => isDef(highlight[field]));
}

export function isSharedHighlight({ cdnId }: VideoHighlightItem): boolean {
  return isDef(cdnId);
}

/** A copy of a clip that is worth showing to others: a good fight of a good player in a serious queue. */
export function formatVideoHighlightItemForUpload(
  highlight: VideoHighlightItem,
  queueRank: LcQueueRank,
): VideoHighlightItem | null {
  // The defaults make a missing value fail: an empty queue name is not in the list, and 0 is below
  // both minimum scores.
  const { gameQueueType = '', tags, score = 0 } = highlight;
  if (!IDENTIFYING.every((field) => highlight[field])) return null;
  if (!AVAILABLE_QUEUE_FOR_UPLOAD.includes(gameQueueType) || !isAllowedRank(queueRank)) return null;
  const hasAny = (wanted: readonly HighlightTagSlug[]) => wanted.some((tag) => tags.includes(tag));
  const isGreat = hasAny(AVAILABLE_TAGS_FOR_UPLOAD) && score >= MINIMUM_SCORE_FOR_UPLOAD;
  // An early fight needs two tags, `early-game` and a kind of fight. An early solo kill at 0.9
  // fails, since `solo-kill` is not in the short list.
  const isGoodEarly =
    hasAny(['early-game']) &&
    hasAny(AVAILABLE_EARLY_GAME_TAGS_FOR_UPLOAD) &&
    score >= MINIMUM_EARLY_GAME_SCORE_FOR_UPLOAD;
  // The copy is shallow: its tags and teams are still the original's arrays.
  return isGreat || isGoodEarly ? { ...highlight } : null;
}

function isAllowedRank({ tier, division }: LcQueueRank): boolean {
  // The division matters only in the lowest allowed tier. With 4 as the limit every gold division
  // passes, a null one does not, and a limit of 2 would leave divisions 2 and 1.
  if (tier === MIN_ALLOWED_RANK) return !!division && division <= MINIMUM_GOLD_RANK_FOR_UPLOAD;
  // Strictly above gold, whatever the division. A tier without a place counts as 0.
  return (ChampionRankOrder[tier] ?? 0) > ChampionRankOrder[MIN_ALLOWED_RANK]!;
}

/** The clip as the highlights backend takes it. The request puts the files in place of `video` and `preview`. */
export function mapHighlightMetadataForSharing(highlight: VideoHighlightItem): LolHighlightInput {
  // Everything not named here travels on through `item`, so a new local-only field of a clip has
  // to be added to this list or it will be sent.
  const { index: _index, videoUrl: _video, videoBgUrl: _thumbnail, ...item } = highlight;
  const shareTeam = (team: HighlightTeamEntry[] | undefined) =>
    team?.map((entry) => ({ ...entry, summonerName: null, rolename: entry.rolename ?? null }));
  // The spread comes first so that the fields below override it. `||` instead of `??` also turns
  // 0, an empty string and `false` into null, while an empty array is truthy and stays.
  return {
    ...item,
    positivityType: positivityTypeMap[item.positivityType] ?? PositivityType.UNKNOWN,
    startedAtGameSecond: item.startedAt,
    flags: { isContent: true, shared: false },
    shared: false,
    alliesTeam: shareTeam(item.alliesTeam),
    enemiesTeam: shareTeam(item.enemiesTeam),
    participatedSummonerNames: null,
    patch: null,
    summonerName: null,
    tags: item.tags || null,
    score: item.score || null,
    playerTeam: item.playerTeam || null,
    participatedSummonerRiotIDs: item.participatedSummonerRiotIDs || null,
    damageDealt: item.damageDealt || null,
    damageReceived: item.damageReceived || null,
    description: item.description || null,
    isDescriptionPlaceholder: item.isDescriptionPlaceholder || null,
    video: {},
    preview: {},
  };
}
