// Carries the client's view of a team over into our records, which also hold what was loaded for each member.

import { isDef, type Nullable, toText } from '@corvantile/corv-shared/common/types/lang';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { ChampionDataFragment } from '@corvantile/game-lol/api/static/operations.generated';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcMemberChampion, LcSummoner, LcTeamMember } from '@corvantile/game-lol/live-companion/lc-team';
import { type Dict, hasRiotIdAndName } from '@corvantile/game-lol/rules/content';
import { LcTeamKind } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import {
  getSummonerFromList,
  getTeamMemberByChampionSlug,
  getTeamMemberByRiotId,
  getTeamMemberByRole,
  isSameSlug,
  teamOf,
} from './member-lookups';
import { isSummonersRift } from './queue-rules';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

/** Missing until the static data has arrived. */
export type ChampionsById = Nullable<Dict<ChampionDataFragment>>;

export interface LcTeamMemberInfo {
  teamKind: LcTeamKind;
  role: Rolename;
  championSlug?: string;
  riotId?: string;
  isBot: boolean;
}

export interface LcPlayerChangeFlags {
  shouldLoadData: boolean;
  shouldUpdateState: boolean;
  shouldLoadCounterPicks: boolean;
}

export type OnPlayerChange = (
  member: LcTeamMember,
  info: LcTeamMemberInfo,
  flags: LcPlayerChangeFlags,
) => void;

/** The team's new list, in the client's order. The records are changed in place, and those of leavers dropped. */
export function processTeamMembers(
  state: LcState,
  teamKind: LcTeamKind,
  clientTeam: readonly LcuTeamMember[],
  champions: ChampionsById,
  onPlayerChange: OnPlayerChange,
): LcTeamMember[] {
  const claimed = new Set<LcTeamMember>();
  // While roles are guessed, and in ARAM, champions pass from one record to another.
  const known = teamOf(state, teamKind).flatMap((member) => member.champion ?? []);
  for (const client of clientTeam) {
    const champion = championOf(client, champions);
    const slug = champion?.slug ?? client.selectedChampionSlug;
    const candidates = candidatesFor(client, slug, state, teamKind, claimed);
    const member = candidates.find((one) => one && !claimed.has(one)) ?? {};
    claimed.add(member);
    const knownId = member.summoner?.riotId;
    if (knownId && client.riotId && knownId !== client.riotId)
      logger.warn(`Mapping data from diff. summoners: ${knownId} vs ${client.riotId}`);
    // A hidden player who has traded positions with a named one must not inherit the name with the record.
    if (member.summoner && knownId && !client.riotId && getSummonerFromList(knownId, clientTeam))
      forgetIdentity(member.summoner);

    const isChampionChanged = processPlayerChampion(member, champion, known);
    const summoner = (member.summoner ??= newSummoner(client, teamKind, champion));
    const changes = processPlayerSummoner(summoner, client);
    const flags = {
      shouldLoadData: isChampionChanged || changes.shouldLoadData,
      shouldUpdateState: isChampionChanged || changes.shouldUpdateState,
      shouldLoadCounterPicks:
        teamKind === LcTeamKind.ENEMY &&
        !!state.player.queueRank &&
        !!member.champion &&
        !member.champion.dynamicData?.counterPicks,
    };
    if (!flags.shouldUpdateState && !flags.shouldLoadCounterPicks) continue;
    const { riotId, isBot } = summoner;
    onPlayerChange(member, { teamKind, role: client.role, championSlug: slug, riotId, isBot }, flags);
  }
  return [...claimed];
}

/**
 * The best first. In the ordinary queues a record stays with its role, since the names are mostly hidden. Elsewhere the
 * role only tells those apart who have neither a name nor a champion.
 */
function candidatesFor(
  { role, riotId }: LcuTeamMember,
  championSlug: Nullable<string>,
  state: LcState,
  teamKind: LcTeamKind,
  claimed: ReadonlySet<LcTeamMember>,
) {
  const team = teamOf(state, teamKind);
  const byRole = role === Rolename.UNKNOWN ? undefined : getTeamMemberByRole(team, role);
  // In Arena, several may play one champion.
  const free = team.filter((member) => !claimed.has(member));
  const byPlayer = [getTeamMemberByRiotId(team, riotId), getTeamMemberByChampionSlug(free, championSlug)];
  return isSummonersRift(state.queueType) ? [byRole, ...byPlayer] : [...byPlayer, byRole];
}

function forgetIdentity(summoner: LcSummoner): void {
  summoner.gameName = null;
  delete summoner.riotId;
  delete summoner.summonerId;
  delete summoner.player;
}

/** A champion that is only announced counts too. */
function championOf(client: LcuTeamMember, champions: ChampionsById): ChampionDataFragment | undefined {
  const { selectedChampion: riotId, selectedChampionSlug: slug, selectedChampionName: name } = client;
  const known =
    champions?.[riotId || client.pickingChampion] ??
    Object.values(champions ?? {}).find((champion) => isSameSlug(champion.slug, slug));
  if (!name || (hasRiotIdAndName(known) && known.slug)) return known;
  // The game knows what our content doesn't: on patch day a new champion, and all of them before it is there.
  return {
    ...known,
    riotId: known?.riotId ?? riotId,
    slug: known?.slug || slug,
    name: known?.name || name,
  } as ChampionDataFragment;
}

/** Whether the member's champion has changed. No figure of the old one may pass for the new one's. */
function processPlayerChampion(
  member: LcTeamMember,
  champion: ChampionDataFragment | undefined,
  known: readonly LcMemberChampion[],
): boolean {
  const { riotId: id, slug } = champion ?? {};
  const last = member.champion;
  if (last && last.id === id && isSameSlug(last.slug, slug)) {
    last.staticData = champion!;
    return false;
  }
  const dynamicData = known.find((one) => isSameSlug(one.slug, slug))?.dynamicData;
  const stats = member.summoner?.player;
  if (stats && (last || champion)) stats.championStats = stats.badges = null;
  member.champion =
    isDef(id) && slug
      ? { id, slug, staticData: champion!, ...(dynamicData && { dynamicData: { ...dynamicData } }) }
      : null;
  return !!(last ?? member.champion);
}

/** Before the game runs, bots have no id. Neither have hidden players, whom the client marks as such. */
function isSummonerBot({ isBot, summonerId }: LcuTeamMember, teamKind: LcTeamKind): boolean {
  return isBot ?? (summonerId === 0 && teamKind === LcTeamKind.ALLY);
}

/** `processPlayerSummoner` fills in the rest at once, and so reports a newcomer as a change. */
function newSummoner(
  client: LcuTeamMember,
  teamKind: LcTeamKind,
  champion: ChampionDataFragment | undefined,
): LcSummoner {
  const isBot = isSummonerBot(client, teamKind);
  const summoner = { teamKind, role: client.role, gameName: client.gameName, isBot } as LcSummoner;
  if (isBot && champion) {
    summoner.riotId = summoner.gameName = `${champion.name} bot`;
    if (champion.riotId) summoner.summonerId = champion.riotId;
  }
  return summoner;
}

/** What the client leaves out stays as it is: each phase of a match tells other things about a player. */
function processPlayerSummoner(summoner: LcSummoner, client: LcuTeamMember) {
  const take = <Field extends keyof LcSummoner>(field: Field, value: LcSummoner[Field], isGiven = true) => {
    if (!isGiven || isDeepEqual(summoner[field], value)) return false;
    summoner[field] = value;
    return true;
  };
  if (summoner.isBot && client.isBot === false) forgetIdentity(summoner);
  const isBotChanged = take('isBot', client.isBot ?? summoner.isBot);
  const isRiotIdChanged = take('riotId', client.riotId, !!client.riotId);
  if (isRiotIdChanged) {
    summoner.gameName = client.gameName;
    // The record stays with its role, and the figures go with their player.
    delete summoner.player;
  }
  const isRoleChanged = take('role', client.role);
  if (isRoleChanged && summoner.player) summoner.player.rolesStats = summoner.player.badges = null;
  const shouldLoadData = isRoleChanged || isRiotIdChanged;
  const otherChanges = [
    isBotChanged,
    take('summonerId', client.summonerId, client.summonerId > 0),
    take('spells', client.spells, client.spells.length > 1),
    take('perks', client.perks, !!client.perks?.perkIds.length),
    take('picking', client.picking),
    take('championLocked', client.championLocked),
  ];
  return { shouldLoadData, shouldUpdateState: shouldLoadData || otherChanges.includes(true) };
}

/** The running game names a player's summoner spells by their slugs; pages need the ids. */
export function connectSummonerSpellIds(
  clientTeam: readonly LcuTeamMember[],
  spellsBySlug: Dict<{ riotId: Nullable<number | string> }>,
): void {
  for (const member of clientTeam) {
    if (member.spells.length > 0 || !member.spellSlugs) continue;
    member.spells = member.spellSlugs.flatMap((slug) => {
      const id = Number(toText(spellsBySlug[slug]?.riotId));
      if (!id) logger.error(`Summoner spell with slug ${slug} not found`);
      return id || [];
    });
  }
}
