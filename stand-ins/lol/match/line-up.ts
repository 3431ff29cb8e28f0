import type { TeamMatePosition } from '@corvantile/game-lol/client/champ-select';
import { CHAMPIONS } from '../data-set/champions';
import { OWN_PLAYER, type Player, PLAYERS } from '../data-set/players';
import type { Mode } from './modes';

/** A player's seat in one match. */
export interface Participant {
  account: Player;
  /** Its index among the participants. */
  cellId: number;
  /** Counted from 0: blue and red, or Arena's pairs. */
  team: number;
  /** Only a draft assigns positions. */
  position: TeamMatePosition | null;
  /** The player at this computer, or the friend they queued with. */
  isPremade: boolean;
  championId: number;
  /** 0 for one who bans nobody. */
  banId: number;
  spell1Id: number;
  spell2Id: number;
}

export interface LineUp {
  readonly participants: Participant[];
  /** The one at this computer. */
  readonly player: Participant;
  /** Champion ids. */
  readonly bench: number[];
}

const POSITIONS: TeamMatePosition[] = ['TOP', 'JUNGLE', 'MIDDLE', 'BOTTOM', 'UTILITY'];
const FRIEND = PLAYERS[PLAYERS.indexOf(OWN_PLAYER) + 1];
const UNPLAYED_IDS = CHAMPIONS.filter(
  (champion) => !PLAYERS.some((player) => player.champion === champion),
).map(({ riotId }) => riotId);

/** Arena seats sixteen. */
const GUESTS = PLAYERS.filter((player) => player !== OWN_PLAYER && player !== FRIEND)
  .slice(0, 6)
  .map((player, index) => ({
    ...player,
    gameName: `Guest ${index + 1}`,
    puuid: `00000000-0000-4000-8000-00000000010${index}`,
    summonerId: player.summonerId + 100,
  }));

/** Everybody whom the client knows. */
export const ACCOUNTS: readonly Player[] = [...PLAYERS, ...GUESTS];

export function lineUpOf({ playerCount, teamSize, selection }: Mode): LineUp {
  const participants = ACCOUNTS.slice(0, playerCount).map((account, cellId) => ({
    account,
    cellId,
    team: Math.floor(cellId / teamSize),
    position: selection === 'draft' ? POSITIONS[cellId % teamSize]! : null,
    isPremade: account === OWN_PLAYER || account === FRIEND,
    championId: account.champion.riotId,
    // Neither team sees the other's bans until all are made, so both may ban the same champion.
    banId: UNPLAYED_IDS[cellId % teamSize] ?? 0,
    spell1Id: account.spells[0],
    spell2Id: account.spells[1],
  }));
  return {
    participants,
    player: participants.find(({ account }) => account === OWN_PLAYER)!,
    bench: selection === 'dealt' ? UNPLAYED_IDS : [],
  };
}
