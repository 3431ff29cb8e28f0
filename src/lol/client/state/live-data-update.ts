import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuState, LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import {
  type LiveSummonerInfo,
  type LiveTeamsData,
  mapLiveDataPlayersToSummonerInfo,
} from '@corvantile/game-lol/client/live-players';
import { defineRole } from '@corvantile/game-lol/client/roles';
import { getLogger, LolLoggingCategory } from '../../logging';
import { fetchPlayerName, type NamesApi } from './player-name';

const logger = getLogger(LolLoggingCategory.LcuStateService);

/** By the champion's number, which it also holds as `riotId`. Absent when the list did not load. */
export type ChampionsById = Nullable<
  Readonly<Record<number, Nullable<{ slug?: Nullable<string>; riotId?: Nullable<number> }>>>
>;

interface Sources {
  players: readonly LiveSummonerInfo[];
  queueType: GameQueueType | null;
  champions: ChampionsById;
  api: NamesApi;
}

/**
 * Completes both teams from the running game, which is the first to name the players that champion select hid.
 * Gives the state itself when the data are of no use. Runs every second, so its log lines give counts.
 */
export async function ensureSummonersInfo(
  state: LcuState,
  allPlayers: LiveTeamsData['allPlayers'],
  activePlayer: LiveTeamsData['activePlayer'],
  champions: ChampionsById,
  api: NamesApi,
): Promise<LcuState> {
  logger.debug('Ensure summoners info', { players: allPlayers?.length, hasChampions: Boolean(champions) });
  const observableRiotId = state.observableSummoner?.riotId;
  if (!allPlayers || !activePlayer || !observableRiotId) {
    logger.error('No live game data or observable summoner id or active player', {
      liveGameData: Boolean(allPlayers),
      observableRiotId,
      activePlayer: Boolean(activePlayer),
    });
    return state;
  }
  logger.debug('Lcu state: ensure enemy champions', { players: allPlayers.length });
  const players = mapLiveDataPlayersToSummonerInfo(allPlayers);
  const allySide = defineAllyTeamId(players, observableRiotId, activePlayer.riotId);
  if (!allySide) {
    logger.error("Can't define ally team id", {
      players: players.length,
      observableRiotId,
      activePlayer: activePlayer.riotId,
    });
    return state;
  }

  const next = deepCopy(state);
  logger.info('Ensure summoners info', {
    allies: next.allies.length,
    enemies: next.enemies.length,
    allySide,
  });
  const sources = { players, queueType: state.queueType, champions, api };
  const complete = (team: LcuTeamMember[], side: string) =>
    isNamed(team) ? connectTeamMemberData(team, sources) : createTeam(team, side, sources);
  next.allies = await complete(next.allies, allySide);
  next.enemies = await complete(next.enemies, allySide === 'ORDER' ? 'CHAOS' : 'ORDER');
  if (!isNamed(next.allies)) logger.warn('Ally team is empty', { members: next.allies.length });
  if (!isNamed(next.enemies)) logger.warn('Enemy team is broken', { members: next.enemies.length });
  return next;
}

function isNamed(team: readonly LcuTeamMember[]): boolean {
  return team.length > 0 && team.every(({ riotId }) => riotId);
}

function defineAllyTeamId(
  players: readonly LiveSummonerInfo[],
  observableRiotId: string,
  activePlayerRiotId: Nullable<string>,
): string | undefined {
  const inAnyCase = [observableRiotId.toLowerCase(), activePlayerRiotId?.toLowerCase()];
  const user =
    players.find(({ riotId }) => riotId === observableRiotId) ??
    players.find(({ riotId }) => riotId === activePlayerRiotId) ??
    players.find(({ riotId }) => inAnyCase.includes(riotId.toLowerCase()));
  return user?.team;
}

/** A new team from the players of one side, in the game's order. */
async function createTeam(
  lcuTeam: readonly LcuTeamMember[],
  side: string,
  sources: Sources,
): Promise<LcuTeamMember[]> {
  const { queueType, champions, api } = sources;
  const liveTeam = sources.players.filter(({ team }) => team === side);
  const paired = pairByChampion(lcuTeam, liveTeam.length, champions);
  const takenRoles = new Set<Rolename>();

  async function toMember(player: LiveSummonerInfo, index: number): Promise<LcuTeamMember> {
    const role = defineRole(queueType, player.position, index);
    const partner = paired?.get(player.championSlug);
    const member: LcuTeamMember = {
      role: takenRoles.has(role) ? Rolename.UNKNOWN : role,
      selectedChampion: (paired ? partner?.selectedChampion : championIdOf(player, champions)) ?? 0,
      selectedChampionSlug: player.championSlug,
      spellSlugs: player.spells,
      perks: player.perks,
      riotId: player.riotId,
      gameName: parseUserRiotId(player.riotId).gameName,
      pickingChampion: 0,
      spells: [],
      summonerId: 0,
      picking: false,
      championLocked: true,
    };
    takenRoles.add(role);
    if (member.gameName || !partner?.summonerId) return member;
    return { ...member, ...(await fetchPlayerName(api, partner.summonerId, '[LcuFlowSessiton] ')) };
  }

  const team = await Promise.all(liveTeam.map(toMember));
  logger.info('Team created', { queueType, side, members: team.length });
  return team;
}

/** The client's members by champion slug, if the client knows as many players as the game and all their champions. */
function pairByChampion(
  lcuTeam: readonly LcuTeamMember[],
  liveTeamSize: number,
  champions: ChampionsById,
): Map<Nullable<string>, LcuTeamMember> | undefined {
  const isComplete =
    lcuTeam.length === liveTeamSize && lcuTeam.every(({ selectedChampion }) => selectedChampion > 0);
  if (!champions || !isComplete) return undefined;
  return new Map(lcuTeam.map((member) => [champions[member.selectedChampion]?.slug, member]));
}

function championIdOf({ championSlug }: LiveSummonerInfo, champions: ChampionsById): Nullable<number> {
  return Object.values(champions ?? {}).find((champion) => champion?.slug === championSlug)?.riotId;
}

/** Adds to named members what only the running game knows; their order and roles stay. */
function connectTeamMemberData(team: LcuTeamMember[], { players, champions }: Sources): LcuTeamMember[] {
  let found = 0;
  for (const member of team) {
    const slug = champions?.[member.selectedChampion]?.slug;
    if (slug) member.selectedChampionSlug = slug;
    else delete member.selectedChampionSlug;
    const player = findSummonerInfo(players, member.riotId, slug);
    if (!player) continue;
    found++;
    member.spellSlugs = player.spells;
    member.perks = player.perks;
    member.selectedChampionSlug = player.championSlug;
    member.gameName ||= parseUserRiotId(player.riotId).gameName;
  }
  logger.info('connect team member data | player', { members: team.length, found });
  return team;
}

function findSummonerInfo(
  players: readonly LiveSummonerInfo[],
  riotId = '',
  championSlug: Nullable<string>,
): LiveSummonerInfo | undefined {
  // A player who hides the name has only the separator as Riot ID.
  const isPlaceholder = riotId === '' || riotId === '#';
  // First of all, or a player called after a champion would be taken for that champion's bot.
  const namesake = !isPlaceholder && players.find((player) => player.riotId === riotId);
  if (namesake) return namesake;
  return players.find((player) =>
    player.isBot
      ? riotId !== '' && riotId.toLowerCase().includes(player.championSlug)
      : isPlaceholder && player.championSlug === championSlug?.toLowerCase(),
  );
}
