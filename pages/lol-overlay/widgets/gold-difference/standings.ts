/*
 * Turns each gold difference message into two lists of members, cut down to the fields the view
 * needs. The result is published as a store that the widget reads through its own selector.
 */
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { findPlayerInfo } from '@corvantile/game-lol/overlay/players-info';
import type { GoldDifferenceData, SummonerMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { widgetDataStore } from '../../state/widget-data';

export interface Player {
  slug: string;
  name: string;
  level: number;
  netWorth: number;
}

export interface Member {
  rolename?: Rolename;
  /** Absent while the champion or its figures are unknown. */
  player?: Player;
}

export interface Standings {
  allies: Member[];
  enemies: Member[];
}

/** Only what is shown, so that the widget rests until somebody shops or levels up. */
function toStandings(data: GoldDifferenceData): Standings {
  const toMember = (member: SummonerMatchData, isAlly: boolean): Member => {
    const { rolename, champion } = member;
    const info = findPlayerInfo(data.playersInfo, member, isAlly);
    // The member stays in the list without a player, so the team keeps its length and order.
    if (!info?.championSlug || !champion) return { rolename };
    // Level and net worth come last, so they win over fields of the same name in the champion.
    return { rolename, player: { ...champion, level: info.level, netWorth: info.netWorth } };
  };
  return {
    allies: data.alliesTeam.map((ally) => toMember(ally, true)),
    enemies: data.enemiesTeam.map((enemy) => toMember(enemy, false)),
  };
}

export const standings = widgetDataStore('goldDifferenceData', toStandings);
