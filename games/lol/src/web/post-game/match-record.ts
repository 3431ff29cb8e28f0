/*
 * Holds the lookups that the post-game mappers share for reading teams, members, bans and counts
 * out of a match. A missing match, team or list gives undefined, an empty array or zero, so
 * callers can chain them without null checks. None of them changes its input.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LolMatchTeamId } from '../../api/dynamic/enums.generated';
import type { PostGameMatchFragment } from '../../api/dynamic/operations.generated';
import type { Dict, EntryOf, MaybeSlugAndName } from '../../rules/content';

export type PostGameMatch = Nullable<PostGameMatchFragment>;
export type PostGameTeam = EntryOf<PostGameMatchFragment, 'teams'>;
export type PostGameParticipant = EntryOf<PostGameMatchFragment, 'participants'>;
export type ChampionsById<Champion = MaybeSlugAndName> = Nullable<Dict<Champion>>;

export function teamOf(match: PostGameMatch, id: LolMatchTeamId): PostGameTeam | undefined {
  return match?.teams?.find(({ teamId }) => teamId === id);
}

/**
 * The result is a new array, so a caller may sort it in place without reordering the match.
 */
export function membersOf(match: PostGameMatch, id: LolMatchTeamId): PostGameParticipant[] {
  return match?.participants?.filter(({ team }) => team === id) ?? [];
}

export function bansOf<Champion>(
  team: PostGameTeam | undefined,
  championsById: ChampionsById<Champion>,
): Champion[] {
  // Bans keep their order, and one whose champion isn't found is dropped: ids 1 and -1 with only
  // champion 1 known give one entry.
  return team?.bans?.flatMap(({ championId }) => championsById?.[championId ?? ''] ?? []) ?? [];
}

/** How many dragons or objectives of this type a team has taken. */
export function countOf<Type>(
  entries: Nullable<readonly { type: Type; count: number }[]>,
  type: Type,
): number {
  // Takes the first entry of the type and doesn't add up repeats.
  return entries?.find((entry) => entry.type === type)?.count ?? 0;
}

/**
 * A missing champion gives an empty object, so spreading the result adds no keys.
 */
export function championFields(champion: Nullable<MaybeSlugAndName>) {
  return champion ? { championSlug: champion.slug, championName: champion.name } : {};
}
