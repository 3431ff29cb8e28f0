// Both teams with their figures: the live companion knows who plays, the game how they are doing.

import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { TeamKind } from '../api/dynamic/enums.generated';
import type { LcTeamMember } from '../live-companion/lc-team';
import { findPlayerByEventName } from '../live-data/find-player';
import { isMonsterKillEvent } from '../live-data/game-events';
import type { LiveGameNormalizedData, LivePlayer } from '../live-data/live-game-state';
import { calcPlayerNetworth } from '../live-data/player-stats';
import { mapPlayersInfo, mirroredAllyKey } from './players-info';
import type { PlayersInfo, SummonerMatchData, TeamsNetWorth } from './widget-data';

type Team = readonly LcTeamMember[];

export function makePlayersInfo(
  alliesTeam: Team,
  enemiesTeam: Team,
  gameState: Pick<LiveGameNormalizedData, 'players'>,
): PlayersInfo {
  const players = mapPlayersInfo([...alliesTeam, ...enemiesTeam], gameState) ?? [];
  const info = dictByKey(players, 'championSlug');
  for (const ally of players.slice(0, alliesTeam.length)) {
    const { championSlug } = ally;
    if (championSlug && info[championSlug]?.team !== ally.team) info[mirroredAllyKey(championSlug)] = ally;
  }
  // Others on the same champion have a key that nobody asks for, and are found by name.
  const known = new Set(Object.values(info));
  for (const player of players)
    if (player.championSlug && !known.has(player))
      info[`${player.championSlug}:${player.orderIndex}`] = player;
  return info;
}

/** Adds up each player's own items, since players of one champion may share a record. */
export function makeTeamsNetWorth(
  players: readonly Pick<LivePlayer, 'team' | 'championSlug' | 'items'>[],
  playersInfo: PlayersInfo,
): TeamsNetWorth {
  const netWorth = { [TeamKind.BLUE]: 0, [TeamKind.RED]: 0 };
  // The game writes every slug in lower case, and the content as it likes.
  const known = new Set(Object.keys(playersInfo).map((slug) => slug.toLowerCase()));
  for (const player of players) {
    if (known.has(player.championSlug.toLowerCase())) netWorth[player.team] += calcPlayerNetworth(player);
  }
  return netWorth;
}

export function makeSummonerMatchData({ summoner, champion }: LcTeamMember): SummonerMatchData {
  const name = champion?.staticData.name;
  return {
    ...(summoner?.riotId && { summoner: { riotId: summoner.riotId } }),
    rolename: summoner?.role,
    champion: name ? { name, slug: champion.slug } : null,
  };
}

/** The user's own entry among the players. */
export function findActivePlayer({
  activePlayer,
  players,
}: Pick<LiveGameNormalizedData, 'activePlayer' | 'players'>): LivePlayer | undefined {
  return players.find(({ riotId }) => riotId === activePlayer.riotId);
}

export type DragonKills = Record<TeamKind, number>;

/** A dragon that no player has finished off counts for nobody. */
export function countDragonKills({
  gameEvents,
  players,
}: Pick<LiveGameNormalizedData, 'gameEvents' | 'players'>): DragonKills {
  const kills = { [TeamKind.BLUE]: 0, [TeamKind.RED]: 0 };
  for (const event of gameEvents) {
    if (!isMonsterKillEvent(event) || event.eventName !== 'DragonKill') continue;
    const killer = findPlayerByEventName(players, event.killerGameName);
    if (killer) kills[killer.team] += 1;
  }
  return kills;
}

/** Once a team has slain enough dragons, only the far stronger elder dragon appears. Swiftplay gets there sooner. */
export function isNextDrakeElder(kills: DragonKills, queueType: Nullable<GameQueueType>): boolean {
  return Math.max(kills.BLUE, kills.RED) >= (queueType === 'SWIFTPLAY' ? 3 : 4);
}
