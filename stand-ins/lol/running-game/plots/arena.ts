import { dice } from '../../../art/svg';
import type { Match } from '../../match/script';
import type { Kill, Plot } from './plot';

const ROUND_STARTS = Array.from({ length: 13 }, (_, round) => 70 + round * 101);
const RING = { x: 5000, y: 5000 };

/** Arena: eight pairs meet in rounds, and in each of the last seven one pair drops out. The player's stays. */
export function arenaPlot(match: Match): Plot {
  const { player, scenes } = match;
  const placements = [player.team, ...[4, 0, 6, 2, 7, 3, 5, 1].filter((team) => team !== player.team)];
  return {
    startGold: 1100,
    startLevel: 3,
    goldPerKill: 0,
    build: 'arena',
    paceOf: () => ({
      experience: 1.4,
      creepsPerMinute: 0,
      monsterShare: 0,
      wardScorePerMinute: 0,
      goldPerSecond: 12,
    }),
    // The first thing bought after the boots is the prismatic item, which comes with the pick.
    shopVisitsOf: () => [scenes['augment-picked'], ...ROUND_STARTS.slice(3).map((start) => start + 45)],
    incidents: roundsOf(match, placements).sort((a, b) => a.at - b.at),
    offers: [
      { at: 15, names: ['Lucky Purse', 'Stout Heart', 'Keen Eye'], pickedAt: 25, picked: 'Stout Heart' },
      {
        at: scenes['augment-offer'],
        names: ['Fair Odds', 'Orb of Many Colours', 'Keen Eye'],
        pickedAt: scenes['augment-picked'],
        picked: 'Orb of Many Colours',
      },
    ],
    chat: [],
    placements,
  };
}

function roundsOf({ participants, scenes }: Match, placements: number[]): Kill[] {
  const roll = dice('arena');
  const pairOf = (team: number) => participants.filter((one) => one.team === team);

  /** The losers fall one after the other, and now and then take a winner with them. */
  function duel(start: number, winners: number, losers: number, isPlayersRound: boolean): Kill[] {
    const [first, second] = isPlayersRound || roll() < 0.5 ? pairOf(winners) : pairOf(winners).reverse();
    const [early, late] = pairOf(losers);
    const kill = { kind: 'kill', position: RING } as const;
    const isClose = !isPlayersRound && roll() < 0.4;
    return [
      { ...kill, at: start + 4, killer: first!, victim: early!, assisters: [second!] },
      ...(isClose ? [{ ...kill, at: start + 7, killer: late!, victim: second!, assisters: [early!] }] : []),
      { ...kill, at: start + 10, killer: first!, victim: late!, assisters: [second!] },
    ];
  }

  return ROUND_STARTS.flatMap((start, round) => {
    const remaining = placements.slice(0, ROUND_STARTS.length - round + 1);
    const isPlayersRound = start + 11 === scenes.multikill;
    // Loser and winner in turn. The weakest pair loses first; with an odd number of pairs, the last one rests.
    const others = remaining.slice(0, -1);
    const shift = isPlayersRound ? 0 : round % others.length;
    const order = [remaining.at(-1)!, ...others.slice(shift), ...others.slice(0, shift)];
    return order.flatMap((losers, index) => {
      const winners = order[index + 1];
      return index % 2 === 0 && winners !== undefined ? duel(start, winners, losers, isPlayersRound) : [];
    });
  });
}
