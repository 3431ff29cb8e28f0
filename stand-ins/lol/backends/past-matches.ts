/*
 * Builds a fixed history of matches in the game client's form, once, when the module is loaded.
 * The game id goes into the subject of the figures, so matches and players are drawn apart from
 * one another. The result has the shape that `matchSummary` reads, and the numbered stats are laid
 * out for it.
 */
import { count } from '../../backends/invented-figures';
import { buildsOf } from '../data-set/builds';
import { type Player, PLAYERS } from '../data-set/players';
import type { MatchDetails } from './match-summary';

/**
 * This and the next constant must stand above `PAST_MATCHES`, whose initializer reads them at
 * load.
 */
const DAY_MS = 24 * 3600 * 1000;
/**
 * `Date.UTC` counts months from 0, so 11 is December.
 */
const LAST_EVENING = Date.UTC(2026, 11, 1, 19);

/** Twelve earlier matches of the same ten players, the newest first. */
export const PAST_MATCHES: readonly MatchDetails[] = Array.from({ length: 12 }, (_, age) => {
  // Falls by one as matches get older, so that a higher id is a later match, in step with
  // `gameCreation`.
  const gameId = 7_000_000_100 - age;
  // Red wins at ages 1, 4, 7 and 10, and blue wins the other eight.
  const winner = age % 3 === 1 ? 200 : 100;
  return {
    gameId,
    gameCreation: LAST_EVENING - age * DAY_MS,
    gameDuration: count(`${gameId} duration`, 1400, 2300),
    teams: [100, 200].map((teamId) =>
      teamId === winner
        ? { teamId, win: 'Win', towerKills: 9, dragonKills: 3, baronKills: 1, inhibitorKills: 2 }
        : { teamId, win: 'Fail', towerKills: 3, dragonKills: 1, baronKills: 0, inhibitorKills: 0 },
    ),
    participants: PLAYERS.map((player, index) => ({
      participantId: index + 1,
      ...performance(player, gameId),
    })),
    participantIdentities: PLAYERS.map(({ gameName, tagLine }, index) => ({
      participantId: index + 1,
      player: { gameName, tagLine },
    })),
  };
});

/**
 * The participant number is not set here: the caller numbers participants and identities by the
 * same index, which is how they are joined again.
 */
function performance({ gameName, team, champion, spells: [spell1Id, spell2Id] }: Player, gameId: number) {
  const some = (what: string, least: number, most: number) =>
    count(`${gameId} ${gameName} ${what}`, least, most);
  const { items, runes } = buildsOf(champion).usual;
  // Writes a list as numbered stats: ids 5 and 8 under `perk` become `perk0` and `perk1`. A
  // missing list adds nothing.
  const numbered = (name: string, ids: number[] = []) =>
    Object.fromEntries(ids.map((id, index) => [`${name}${index}`, id]));
  return {
    teamId: team === 'BLUE' ? 100 : 200,
    championId: champion.riotId,
    spell1Id,
    spell2Id,
    stats: {
      champLevel: some('level', 13, 18),
      kills: some('kills', 2, 11),
      deaths: some('deaths', 1, 9),
      assists: some('assists', 2, 9),
      totalMinionsKilled: some('minions', 120, 240),
      goldEarned: some('gold', 8000, 15_000),
      totalDamageDealtToChampions: some('damage', 9000, 32_000),
      wardsPlaced: some('wards', 5, 22),
      perkPrimaryStyle: runes.style,
      perkSubStyle: runes.subStyle,
      ...numbered('perk', runes.IDs.slice(0, 6)),
      ...numbered('item', items.Core),
    },
  };
}
