// The row of a team's champions above a match's pages.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type { Rolename } from '../../api/dynamic/enums.generated';
import type { LcTeamMember } from '../../live-companion/lc-team';
import type { SlugAndName } from '../content';

/**
 * An item of the live row, where a player may still lack a readable name or a champion.
 */
export interface MatchupBarItem {
  /** Tells the items of a row apart. */
  slug: string;
  gameName: string | null;
  tagLine: string | null;
  rolename?: Rolename;
  championName?: string | null;
  championSlug?: string;
}

/**
 * After the game every field is required, so readers need no null checks.
 */
export type PostGameMatchupBarItem = Record<
  'slug' | 'gameName' | 'tagLine' | 'championName' | 'championSlug',
  string
>;

export type PostGameTeamMember = Partial<
  Record<'playerNickName' | 'gameName' | 'tagLine' | 'championName' | 'championSlug', Nullable<string>>
>;

export function championOf({ champion }: LcTeamMember): SlugAndName | null {
  // The name is required even when the slug is known, since `SlugAndName` promises both.
  return champion?.staticData.name ? { slug: champion.slug, name: champion.staticData.name } : null;
}

/** A member without a champion keeps its place, as null. */
// @unused
export function processTeamMatchupChampions(
  team: Nullable<readonly LcTeamMember[]>,
): (SlugAndName | null)[] | undefined {
  return team?.map(championOf);
}

// @unused
export function processTeamMatchupBarItems(team: Nullable<readonly LcTeamMember[]>): MatchupBarItem[] | null {
  // A missing team gives null here, but undefined in `processTeamMatchupChampions`.
  if (!team) return null;
  // Nobody is dropped, so positions match the team's. The position stands in as slug when no game
  // name can be read: the second member with the id 'Ahri bot' gets '1'. A name that occurs twice
  // would give the same slug twice.
  return team.map(({ summoner, champion }, position) => {
    const { gameName, tagLine } = parseUserRiotId(summoner?.riotId);
    return omitAbsent({
      slug: gameName ?? String(position),
      gameName,
      tagLine,
      rolename: summoner?.role,
      championName: champion?.staticData.name,
      championSlug: champion?.slug,
    });
  });
}

/** Incomplete members are dropped. */
// @unused
export function processPostGameTeamMatchupBarItems(
  team: readonly PostGameTeamMember[],
): PostGameMatchupBarItem[] {
  // An empty string counts as missing too. Because members can drop out, an item's index needn't
  // be its member's index in `team`.
  return team.flatMap(({ playerNickName, gameName, tagLine, championName, championSlug }) =>
    playerNickName && gameName && tagLine && championName && championSlug
      ? { slug: playerNickName, gameName, tagLine, championName, championSlug }
      : [],
  );
}
