/*
 * Prepares video clips of a match for display. Each clip keeps its own fields, gains a numbered
 * title, and has its tags, damage figures and team members replaced by display versions. Members'
 * item ids go through the same build mapping as the matchup table, so itemsById is passed all the
 * way down.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import { processPostGameDamageStats } from '../../highlights/damage-stats';
import { connectMatchVideoHighlightTags, getSortedTagsByGamePositivityType } from '../../highlights/tags';
import type { HighlightTeamEntry, VideoHighlightItem } from '../../highlights/video-item';
import { connectBuildItems, type ItemsById } from './build-items';

/**
 * The title number comes from the position in this list, so filtering or sorting the clips
 * beforehand changes their titles.
 */
export function connectMatchVideoHighlights(highlights: readonly VideoHighlightItem[], itemsById: ItemsById) {
  return highlights.map((highlight, index) => connectMatchVideoHighlight(highlight, index, itemsById));
}

/** A clip as a page shows it: with a title, titled tags and the players' builds. */
export function connectMatchVideoHighlight(
  highlight: VideoHighlightItem,
  index: number,
  itemsById: ItemsById,
) {
  const { tags, positivityType, duration, damageDealt, damageReceived } = highlight;
  // A nameless member becomes null inside the list, so positions are kept and readers must expect
  // gaps.
  const connectTeam = (team: Nullable<HighlightTeamEntry[]>) =>
    team?.map((member) => connectMatchVideoHighlightTeamMember(member, itemsById));
  // The clip is spread first so that the mapped fields below replace its raw ones. Index 0 gives
  // "Moment #1". Blank Riot IDs are filtered out, and a missing list of them becomes an empty one.
  return omitAbsent({
    ...highlight,
    title: t('Moment #{{index}}', { index: index + 1 }),
    tags: getSortedTagsByGamePositivityType(connectMatchVideoHighlightTags(tags), positivityType),
    alliesTeam: connectTeam(highlight.alliesTeam),
    enemiesTeam: connectTeam(highlight.enemiesTeam),
    participatedSummonerRiotIDs: highlight.participatedSummonerRiotIDs?.filter(Boolean) ?? [],
    damageDealt: damageDealt ? processPostGameDamageStats(damageDealt, duration) : null,
    damageReceived: damageReceived ? processPostGameDamageStats(damageReceived, duration) : null,
  });
}

/** Null for a member without a champion's name. */
export function connectMatchVideoHighlightTeamMember(
  member: HighlightTeamEntry | undefined,
  itemsById: ItemsById,
) {
  if (!member) return undefined;
  // Missing items give an empty list, but an empty items array is truthy and goes through
  // connectBuildItems, which returns its full set of empty slots.
  return member.name
    ? { ...member, items: member.items ? connectBuildItems(member.items, itemsById) : [] }
    : null;
}
