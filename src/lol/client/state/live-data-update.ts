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
import { isArena } from '@corvantile/game-lol/client/queues';
import { defineRole, isPositionTold, seatInTeam } from '@corvantile/game-lol/client/roles';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { PlayerNames } from './player-names';

const logger = getLogger(LolLoggingCategory.LcuStateService);

/** By the champion's number, which it also holds as `riotId`. Absent when the list did not load. */
export type ChampionsById = Nullable<
  Readonly<Record<number, Nullable<{ slug?: Nullable<string>; riotId?: Nullable<number> }>>>
>;

interface Sources {
  queueType: GameQueueType | null;
  champions: ChampionsById;
  names: PlayerNames;
}

/**
 * Completes both teams from the running game. It is the first to name the players that champion select hid, and
 * the only one that lists those in its streamer mode.
 * Gives the state itself when the data are of no use. Runs every second, so its log lines give counts.
 */
export async function ensureSummonersInfo(
  state: LcuState,
  allPlayers: LiveTeamsData['allPlayers'],
  activePlayer: LiveTeamsData['activePlayer'],
  champions: ChampionsById,
  names: PlayerNames,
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
  const user = findUser(players, state, activePlayer.riotId, champions);
  if (!user) {
    logger.error("Can't define ally team id", {
      players: players.length,
      observableRiotId,
      activePlayer: activePlayer.riotId,
    });
    return state;
  }
  user.riotId ||= observableRiotId;

  const next = deepCopy(state);
  logger.info('Ensure summoners info', {
    allies: next.allies.length,
    enemies: next.enemies.length,
    allySide: user.team,
  });
  const sources = { queueType: state.queueType, champions, names };
  const isAlly = ({ team }: LiveSummonerInfo) => team === user.team;
  // Nobody tells who plays as a pair in Arena, and its bots stand for no player.
  const [allies, enemies] = isArena(state.queueType)
    ? [players.filter(({ isBot }) => !isBot), []]
    : [players.filter(isAlly), players.filter((player) => !isAlly(player))];
  next.allies = await completeTeam(next.allies, allies, sources);
  next.enemies = await completeTeam(next.enemies, enemies, sources);
  if (next.allies.length === 0) logger.warn('Ally team is empty');
  return next;
}

/** A user whom the game hides is known by the champion from the selection. */
function findUser(
  players: readonly LiveSummonerInfo[],
  { observableSummoner, allies }: LcuState,
  activePlayerRiotId: Nullable<string>,
  champions: ChampionsById,
): LiveSummonerInfo | undefined {
  const { riotId, summonerId } = observableSummoner!;
  const byName = (name: Nullable<string>) => players.find((player) => name && player.riotId === name);
  const inAnyCase = (player: LiveSummonerInfo) =>
    isSameName(player.riotId, riotId) || isSameName(player.riotId, activePlayerRiotId);
  const selected = allies.find(
    (member) => isSameName(member.riotId, riotId) || (summonerId && member.summonerId === summonerId),
  );
  return (
    byName(riotId) ??
    byName(activePlayerRiotId) ??
    players.find(inAnyCase) ??
    players.find((player) => selected && !player.riotId && isOnChampion(selected, player, champions))
  );
}

/**
 * A team that is known from an earlier record keeps its order and its roles, whatever becomes of the scoreboard.
 * Any other is made anew, in the game's order.
 */
async function completeTeam(
  team: LcuTeamMember[],
  players: readonly LiveSummonerInfo[],
  sources: Sources,
): Promise<LcuTeamMember[]> {
  const partners = pairUp(team, players, sources.champions);
  const isKnown =
    team.length > 0 &&
    players.every((player) => partners.has(player)) &&
    team.every(({ riotId, selectedChampionSlug }) => riotId || selectedChampionSlug);
  if (!isKnown) return createTeam(players, partners, sources);
  for (const [player, member] of partners) Object.assign(member, whatTheGameTells(player, member, sources));
  takePositions(team, partners, sources.queueType);
  logger.info('connect team member data | player', { members: team.length, found: partners.size });
  return team;
}

/** Who is who: by name, else by champion. The last one without a partner may play what our content lacks. */
function pairUp(
  team: readonly LcuTeamMember[],
  players: readonly LiveSummonerInfo[],
  champions: ChampionsById,
): Map<LiveSummonerInfo, LcuTeamMember> {
  const partners = new Map<LiveSummonerInfo, LcuTeamMember>();
  const unpaired = new Set(team);
  function pair(isPair: (member: LcuTeamMember, player: LiveSummonerInfo) => boolean): void {
    for (const player of players) {
      const partner = !partners.has(player) && [...unpaired].find((member) => isPair(member, player));
      if (!partner) continue;
      partners.set(player, partner);
      unpaired.delete(partner);
    }
  }
  pair((member, player) => isSameName(member.riotId, player.riotId));
  // Named players first: in Arena a hidden one may play the same champion, and the client lists only the other.
  pair(
    (member, player) =>
      !!player.riotId && !member.riotId && !!member.summonerId && isOnChampion(member, player, champions),
  );
  pair((member, player) => isOnChampion(member, player, champions));
  if (unpaired.size === 1 && players.length === team.length) pair(() => true);
  return partners;
}

/** Fills in the positions that the client has not told, such as those of all enemies. */
function takePositions(
  team: readonly LcuTeamMember[],
  partners: ReadonlyMap<LiveSummonerInfo, LcuTeamMember>,
  queueType: GameQueueType | null,
): void {
  for (const [{ position }, member] of partners) {
    if (!member.isRoleOfPlace || !isPositionTold(queueType, position)) continue;
    const role = defineRole(queueType, position, 0);
    if (team.some((other) => other.role === role && !other.isRoleOfPlace)) continue;
    member.role = role;
    delete member.isRoleOfPlace;
  }
}

async function createTeam(
  players: readonly LiveSummonerInfo[],
  partners: ReadonlyMap<LiveSummonerInfo, LcuTeamMember>,
  sources: Sources,
): Promise<LcuTeamMember[]> {
  const { queueType, names } = sources;
  const takenRoles = new Set<Rolename>();

  async function toMember(player: LiveSummonerInfo, index: number): Promise<LcuTeamMember> {
    const seat = seatInTeam(queueType, player.position, index);
    const partner = partners.get(player);
    const member: LcuTeamMember = {
      ...(takenRoles.has(seat.role) ? { role: Rolename.UNKNOWN } : seat),
      pickingChampion: 0,
      spells: [],
      summonerId: 0,
      picking: false,
      championLocked: true,
      ...whatTheGameTells(player, partner, sources),
    };
    takenRoles.add(seat.role);
    if (member.gameName || !partner?.summonerId) return member;
    return { ...member, ...(await names.find(partner.summonerId)) };
  }

  const team = await Promise.all(players.map(toMember));
  logger.info('Team created', { queueType, members: team.length });
  return team;
}

/** What the game tells of a player. Nobody else tells of a champion that was swapped in the selection's last second. */
function whatTheGameTells(
  player: LiveSummonerInfo,
  known: LcuTeamMember | undefined,
  { champions }: Sources,
) {
  const { riotId, championSlug, championName, spells, perks, isBot } = player;
  return {
    riotId: known?.riotId || riotId,
    gameName: known?.gameName || parseUserRiotId(riotId).gameName,
    isBot,
    selectedChampion: championIdOf(championSlug, known?.selectedChampion ?? 0, champions),
    selectedChampionSlug: championSlug,
    ...(championName && { selectedChampionName: championName }),
    spellSlugs: spells,
    perks,
  };
}

/** The selected one, unless the content knows that it is another champion's. */
function championIdOf(slug: string, selected: number, champions: ChampionsById): number {
  const isSelected = isSameName(champions?.[selected]?.slug, slug);
  if (!champions || isSelected) return selected;
  const played = Object.values(champions).find((champion) => isSameName(champion?.slug, slug));
  return played?.riotId ?? (champions[selected] ? 0 : selected);
}

function isOnChampion(
  { selectedChampion, selectedChampionSlug }: LcuTeamMember,
  { championSlug }: LiveSummonerInfo,
  champions: ChampionsById,
): boolean {
  return isSameName(selectedChampionSlug ?? champions?.[selectedChampion]?.slug, championSlug);
}

/** A missing name equals none. */
function isSameName(one: Nullable<string>, other: Nullable<string>): boolean {
  return !!one && one.toLowerCase() === other?.toLowerCase();
}
