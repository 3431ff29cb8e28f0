/*
 * Chooses which badges of a player are shown and fills in their texts. The badges are sorted by
 * the priority in the static data, then formatted, and the first of a type is taken; the sort has
 * to come first, since the later steps rely on that order.
 */
import { applyStringParams } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { ownValue } from '@corvantile/corv-shared/common/utils/object';
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import type { Profile } from './archetypes';

export const TFT_BADGE_TYPES = ['Negative', 'Positive', 'Neutral', 'Special'] as const;
export type TftBadgeType = (typeof TFT_BADGE_TYPES)[number];

export interface CompetitorBadgeRecord {
  title: string;
  type: TftBadgeType;
  description?: string;
}

type Badges = NonNullable<Profile['badges']>;

/**
 * The order decides what is given up: with one badge of each type, the negative and the positive
 * are kept and the neutral is cut. Special badges are not selected.
 */
const SHOWN_TYPES: TftBadgeType[] = ['Negative', 'Positive', 'Neutral'];
const SHOWN_BADGES = 2;

/** The most important badge of each shown type. One without a priority is the least important. */
export function selectCompetitorBadges(
  badges: Badges,
  set: TftStaticData,
  riotId: string,
): CompetitorBadgeRecord[] {
  // A lower number is more important, so priority 1 comes before 5. Equal ones keep the order of
  // the profile.
  const priorityOf = ({ slug }: Badges[number]) =>
    ownValue(set.badgesDict, slug)?.priority ?? Number.MAX_SAFE_INTEGER;
  const ordered = badges.filter(isDef).toSorted((a, b) => priorityOf(a) - priorityOf(b));
  const formatted = formatCompetitorBadges(ordered, set, riotId);
  return SHOWN_TYPES.flatMap((type) => formatted.find((badge) => badge.type === type) ?? []).slice(
    0,
    SHOWN_BADGES,
  );
}

function formatCompetitorBadges(badges: Badges, set: TftStaticData, riotId: string): CompetitorBadgeRecord[] {
  return badges.flatMap(({ slug, metadata }) => {
    const badge = ownValue(set.badgesDict, slug);
    const type = TFT_BADGE_TYPES.find((name) => name.toLowerCase() === badge?.type?.toLowerCase());
    // A badge is dropped if its text or type is not known to the set's content, and also if it
    // came without metadata.
    if (!badge?.title || !badge.description || !type || !metadata?.length) return [];
    const params: Record<string, string> = Object.fromEntries(
      metadata.filter((pair) => pair?.key && pair.value).map(({ key, value }) => [key, value]),
    );
    // An unknown slug leaves the parameters as the metadata gave them.
    const champion = ownValue(set.connectedChampionsDict, params.CHAMPION_SLUG);
    if (champion) params.CHAMPION_NAME = champion.name;
    // Last, so that a name which looks like a placeholder stays as it is.
    params.PARTICIPANT_NAME = riotId;
    return { title: badge.title, type, description: applyStringParams(badge.description, params) };
  });
}
