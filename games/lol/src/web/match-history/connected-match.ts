/*
 * Builds a past match for display by putting champions, items and badges in place of the ids in
 * the backend's fragment. `connectMatch` picks the fuller teams and participants if they were
 * loaded, then connects the participants and the subject, the player whose history it is. What
 * cannot be found is handled by its weight: an unknown champion of the subject voids the match, an
 * unknown participant or badge drops out, and an unknown item keeps its id with an empty name.
 */
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { formatNumber } from '@corvantile/corv-shared/common/format/number';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type {
  MatchFragment,
  MatchParticipantFragment,
  MatchSubjectFragment,
} from '../../api/dynamic/operations.generated';
import { matchBadge } from '../../format/game-images';
import type { Dict, MaybeSlugAndName } from '../../rules/content';
import { type CommonGameItem, isPrismaticItem } from '../../rules/items/items';
import { isTeamWon } from './teams';

type Items = Nullable<Dict<CommonGameItem>>;

/**
 * Taken from what `connectMatch` returns, without the null, so a field added there appears here by
 * itself.
 */
export type ConnectedMatch = NonNullable<ReturnType<typeof connectMatch<MaybeSlugAndName, { slug: string }>>>;

/** A past match with its champions, items and badges. `matchDetails`, by match id, are fuller where they were loaded. */
export function connectMatch<Champion extends MaybeSlugAndName, Badge extends { slug: string }>(
  match: MatchFragment,
  championsDict: Dict<Champion>,
  badgesDictionary: Nullable<Dict<Badge>>,
  matchDetails: Nullable<Dict<Pick<MatchFragment, 'teams' | 'participants'>>>,
  itemsDict: Items,
) {
  const { subject, startedAt } = match;
  const details = matchDetails?.[match.matchId];
  // Teams and participants fall back separately, so details that hold only one of them still help.
  const teams = details?.teams ?? match.teams;
  const participants = details?.participants ?? match.participants;
  const champion = subject && championsDict[subject.championId];
  // A known champion implies a subject, which is why `subject` needs no check of its own. An empty
  // game name or tag line also voids the match.
  if (!champion || !participants || !teams || !startedAt || !subject.gameName || !subject.tagLine)
    return null;
  return {
    ...match,
    startedAt,
    teams,
    participants: participants
      .map((player) => connectMatchParticipant(player, championsDict, itemsDict))
      .filter(isDef),
    subject: {
      ...subject,
      gameName: subject.gameName,
      tagLine: subject.tagLine,
      totalSightWardsPlaced: sightWardsOf(subject),
      isWon: isTeamWon(subject.team, teams),
      champion,
      badges: connectBadges(subject.badges, badgesDictionary),
      connectedFinalBuild: (subject.finalBuild ?? []).map((itemId) => ({
        type: itemsDict?.[itemId]?.type?.[0] ?? null,
        name: itemsDict?.[itemId]?.name ?? '',
        itemId,
      })),
    },
  };
}

export function connectBadges<Badge extends { slug: string }>(
  badges: MatchSubjectFragment['badges'] | undefined,
  badgesDictionary: Nullable<Dict<Badge>>,
) {
  // Null means that there was nothing to look up in; an empty list means that no badge was found.
  if (!badges || !badgesDictionary) return null;
  // `flatMap` drops unknown badges and keeps the order of the rest in one pass.
  return badges.flatMap(({ slug, type, values }) => {
    const badge = badgesDictionary[slug];
    return badge
      ? [{ ...badge, type, values: adjustBadgesValues(slug, values), icon: matchBadge(badge.slug) }]
      : [];
  });
}

/** The parameters of a badge's text, whose placeholders are {{$1}}, {{$2}} and so on. */
export function transformToPlaystylesParams(
  values: Nullable<readonly Nullable<number>[]>,
): Record<string, string> | null {
  if (!values?.length) return null;
  // Placeholders count from 1 and the array from 0, so the first value becomes `$1`.
  return Object.fromEntries(
    values.map((value, index) => [`$${index + 1}`, formatNumber(value, '', { thousand: ',' })]),
  );
}

/** The backend gives this badge's time in minutes or in milliseconds, and only its size tells which. */
function adjustBadgesValues(slug: string, values: number[] | null): number[] | null {
  const time = values?.[1] ?? 0;
  // Anything above 60 is read as milliseconds, so 45 stays 45 and 1,800,000 becomes 30. `with`
  // returns a copy, which leaves the fragment's own array untouched.
  return values && slug === 'most_experienced_player' && time > 60 ? values.with(1, time / MINUTE) : values;
}

function connectMatchParticipant<Champion>(
  participant: MatchParticipantFragment,
  championsDict: Dict<Champion>,
  itemsDict: Items,
) {
  const champion = championsDict[participant.championId];
  if (!champion) return null;
  // The ids become strings because `sortFinalBuild` takes entries of this shape and compares their
  // slugs with the string ids of the trinkets.
  return {
    ...participant,
    totalSightWardsPlaced: sightWardsOf(participant),
    champion,
    finalBuild: (participant.finalBuild ?? []).map((id) => ({
      slug: String(id),
      name: itemsDict?.[id]?.name ?? '',
      isPrismatic: isPrismaticItem(itemsDict?.[id]?.type),
    })),
  };
}

/**
 * Takes the subject as well as a participant. A missing count is 0, so null and 2 make 2.
 */
function sightWardsOf({ sightWardsPlaced, farsightWardsPlaced }: MatchParticipantFragment): number {
  return (sightWardsPlaced ?? 0) + (farsightWardsPlaced ?? 0);
}
