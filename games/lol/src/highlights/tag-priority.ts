/*
 * Ranks highlight tags by their position in two ordered lists and picks the one that leads a clip.
 * The two lists are read as one sequence, so moving an entry changes which tag wins.
 */
import type { HighlightTagSlug } from './tags';

/** The most telling first. Players are compared by these, where there are figures for the tag. */
export const TagsWithMetricsPriorityList: readonly HighlightTagSlug[] = [
  'penta-kill',
  'quadra-kill',
  'triple-kill',
  'double-kill',
  'first-blood-positive',
  'first-kill',
  'gold-swing-positive',
  'solo-kill',
  'first-turret-taken',
  'first-dragon-kill',
  'herald-kill',
  'heralds-holder',
  'baron-kill',
  'soul-obtained',
  'elder-dragon-kill',
  'monster-steal',
  'master-assist',
  'gold-swing-negative',
  'first-blood-negative',
  'first-death',
  'death-under-tower',
  'monster-stolen',
  'damage-received-negative',
];

/**
 * Read after the whole list above, so its first entry ranks below the last one there. A slug that
 * stands in both, such as baron-kill, takes its rank from the list above.
 */
export const TagsWithoutMetricsPriorityList: readonly HighlightTagSlug[] = [
  'kill-under-tower',
  'inhibitor-taken',
  'turret-taken',
  'elder-dragon-kill',
  'baron-kill',
  'dragon-kill',
  'pick-off',
  'roaming',
  'death-under-tower',
  'ganked',
  'inhibitor-lost',
  'turret-loss',
  'picked-off',
  'duel',
  'skirmish',
  'teamfight',
  'item-advantage',
  'level-advantage',
  'item-disadvantage',
  'level-disadvantage',
];

/** The tag that leads a highlight. */
// @unused
export function findFirstTagByPriority<Tag extends { slug: string }>(
  highlightTags: readonly Tag[],
): Tag | undefined {
  // A clip tagged duel and triple-kill yields triple-kill, whatever order its tags came in. No
  // tags, or only tags in neither list, such as medic, give undefined.
  return [...TagsWithMetricsPriorityList, ...TagsWithoutMetricsPriorityList]
    .flatMap((slug) => highlightTags.filter((tag) => tag.slug === slug))
    .at(0);
}
