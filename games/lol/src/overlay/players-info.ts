import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { type Rolename, TeamKind } from '../api/dynamic/enums.generated';
import type { LcTeamMember } from '../live-companion/lc-team';
import { calcPlayerNetworth } from '../live-data/player-stats';
import { LcTeamKind } from '../types/game-flow';
import type { SummonerMatchData } from './widget-data';

/** What the overlay's list of players takes from a player of the running game. */
export interface LivePlayerSource {
  championSlug: string;
  riotId?: string;
  isBot?: boolean;
  runes?: Nullable<object>;
  summonerSpells?: Nullable<object>;
  isDead?: Nullable<boolean>;
  level?: Nullable<number>;
  team?: Nullable<TeamKind>;
  teamSide?: Nullable<string>;
  scores?: Nullable<PlayerScores>;
  position?: Nullable<Rolename>;
  items?: Nullable<readonly { count: number; totalCost: number }[]>;
}

export interface PlayerScores {
  assists: number;
  creepScore: number;
  wardScore: number;
  deaths: number;
  kills: number;
}

/** A team member together with the figures of the running game. */
export interface PlayerInfo<Live extends LivePlayerSource = LivePlayerSource> {
  runes: Partial<NonNullable<Live['runes']>>;
  summonerSpells: Partial<NonNullable<Live['summonerSpells']>>;
  orderIndex: number;
  championSlug: string;
  /** The slug again, not a display name. */
  championName: string;
  riotId: string;
  gameName: string;
  isDead: boolean;
  level: number;
  /** `BLUE` is the user's team, whichever side of the map it has. */
  team: TeamKind;
  teamSide: string;
  scores: PlayerScores;
  position?: Rolename;
  items: NonNullable<Live['items']>[number][];
  /** What the player's items cost. */
  netWorth: number;
}

/**
 * Outside a draft both teams can have the same champion. Its slug then names the enemy's record, and this key the
 * ally's. So look an ally up here first.
 */
export function mirroredAllyKey(championSlug: string): string {
  return `${championSlug.toLowerCase()}:ally`;
}

/** In One for All, a whole team has the same champion, and only the Riot IDs tell its members apart. */
export function findPlayerInfo<Player extends Pick<PlayerInfo, 'riotId'>>(
  players: Readonly<Record<string, Nullable<Player>>>,
  { summoner, champion }: SummonerMatchData,
  isAlly: boolean,
): Nullable<Player> {
  if (!champion) return null;
  const byName = Object.values(players).find((player) => summoner && player?.riotId === summoner.riotId);
  return (
    byName ??
    (isAlly ? players[mirroredAllyKey(champion.slug)] : null) ??
    players[champion.slug.toLowerCase()] ??
    players[champion.slug]
  );
}

/**
 * Members are found by their champions: the game and the client name bots and hidden players differently. Among those
 * on one champion, the name decides.
 */
export function mapPlayersInfo<Live extends LivePlayerSource>(
  members: Nullable<readonly LcTeamMember[]>,
  liveState: Nullable<{ players: readonly Live[] }>,
): PlayerInfo<Live>[] | undefined {
  return members?.map(({ champion, summoner }, orderIndex) => {
    const slug = champion?.slug.toLowerCase();
    const team = summoner?.teamKind === LcTeamKind.ALLY ? TeamKind.BLUE : TeamKind.RED;
    const onChampion = liveState?.players.filter(({ championSlug }) => championSlug.toLowerCase() === slug);
    // Arena lists bots who stand for nobody, on champions that others play.
    const ofHisKind = onChampion?.filter(({ isBot = false }) => isBot === summoner?.isBot);
    const candidates = ofHisKind?.length ? ofHisKind : onChampion;
    const live =
      candidates?.find(({ riotId }) => riotId && riotId === summoner?.riotId) ??
      candidates?.find((player) => player.team === team) ??
      candidates?.[0];
    const items = [...(live?.items ?? [])];
    const position = live?.position ?? summoner?.role;
    return {
      runes: live?.runes ?? {},
      summonerSpells: live?.summonerSpells ?? {},
      orderIndex,
      championSlug: champion?.slug ?? '',
      championName: champion?.slug ?? '',
      riotId: summoner?.riotId ?? '',
      gameName: summoner?.gameName ?? '',
      isDead: live?.isDead ?? false,
      level: live?.level || 1,
      team: live?.team ?? team,
      teamSide: live?.teamSide ?? 'ORDER',
      scores: live?.scores ?? { assists: 0, creepScore: 0, wardScore: 0, deaths: 0, kills: 0 },
      ...(position && { position }),
      items,
      netWorth: calcPlayerNetworth({ items }),
    };
  });
}
