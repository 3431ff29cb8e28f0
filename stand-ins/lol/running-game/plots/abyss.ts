/*
 * Builds the script of a one-lane game from a match's participants and scenes. Random fights and
 * listed building falls are made separately, then merged by time into one list of incidents. The
 * fights are timed from the multikill scene, and the game-over scene limits them and places the
 * last two falls.
 */
import { dice } from '../../../art/svg';
import type { Participant } from '../../match/line-up';
import type { Match } from '../../match/script';
import type { Kill, Offer, Plot, Razing } from './plot';

const SECONDS_BETWEEN_FIGHTS = 60;

/** ARAM: one lane, a fight every minute, and no way to the shop but to die. The player's team wins. */
export function abyssPlot(match: Match): Plot {
  return {
    startGold: 1400,
    startLevel: 3,
    goldPerKill: 200,
    build: 'usual',
    paceOf: ({ cellId }) => ({
      experience: 1.6 + (cellId % 3) * 0.04,
      creepsPerMinute: 1.5 + (cellId % 4) * 0.8,
      monsterShare: 0,
      wardScorePerMinute: 0,
      goldPerSecond: 7.5,
    }),
    shopVisitsOf: (_participant, deaths) => deaths,
    incidents: [...fightsOf(match), ...siegeOf(match)].sort((a, b) => a.at - b.at),
    offers: match.mode.queue.gameMode === 'KIWI' ? mayhemOffers(match) : [],
    chat: [],
    placements: [0, 1],
  };
}

function mayhemOffers({ scenes }: Match): Offer[] {
  return [
    { at: 10, names: ['Lucky Purse', 'Stout Heart', 'Keen Eye'], pickedAt: 18, picked: 'Lucky Purse' },
    {
      at: scenes['augment-offer'],
      names: ["Miser's Hoard", 'Fair Odds', 'Heavy Hitter'],
      pickedAt: scenes['augment-picked'],
      picked: 'Fair Odds',
    },
  ];
}

/** The fights lie so far apart that everybody is alive when one begins. */
function fightsOf({ participants, player, scenes }: Match): Kill[] {
  const roll = dice('abyss');
  const oneOf = (choices: Participant[]) => choices[Math.floor(roll() * choices.length)]!;
  const kills: Kill[] = [];
  const tripleKillAt = scenes.multikill - 9;
  // Picks the first start so that steps of 60 land exactly on the triple kill. With the multikill
  // at 700 that fight begins at 691, and 691 % 60 + 60 = 91, from which ten steps reach 691. The
  // comparisons with `tripleKillAt` below need this exact hit.
  const firstAt = (tripleKillAt % SECONDS_BETWEEN_FIGHTS) + SECONDS_BETWEEN_FIGHTS;
  for (let start = firstAt; start < scenes['game-over'] - 30; start += SECONDS_BETWEEN_FIGHTS) {
    let alive = participants;
    for (const at of [start, start + 4, start + 8]) {
      // In the triple-kill fight the first test fails, so the side is the player's and the three
      // victims are enemies.
      const isTheirs = start !== tripleKillAt && roll() < 0.42;
      const side = alive.filter(({ team }) => (team !== player.team) === isTheirs);
      const killer = start === tripleKillAt ? player : oneOf(side);
      const victim = oneOf(alive.filter(({ team }) => team !== killer.team));
      const assisters = side.filter((ally) => ally !== killer && roll() < 0.65);
      const along = Math.round(4500 + roll() * 4000);
      kills.push({ kind: 'kill', at, killer, victim, assisters, position: { x: along, y: along } });
      // The fallen can't kill, assist or die again in this fight. At most two are gone before the
      // last kill, so a team of three or more still has someone to draw.
      alive = alive.filter((one) => one !== victim);
    }
  }
  return kills;
}

/** Each falls shortly before a fight, when its destroyers are sure to be alive. */
function siegeOf({ participants, player, scenes }: Match): Razing[] {
  const [ally, enemy] = [participants[3]!, participants[8]!];
  const end = scenes['game-over'];
  // The first four times are fixed, so the nexus turrets come last only if the game ends after
  // second 959.
  const falls: [at: number, killer: Participant, Razing['building']][] = [
    [377, player, 'outer'],
    [557, enemy, 'outer'],
    [797, ally, 'base'],
    [917, ally, 'inhibitor'],
    [end - 42, player, 'first-nexus-turret'],
    [end - 40, ally, 'second-nexus-turret'],
  ];
  return falls.map(([at, killer, building]) => ({
    kind: 'building',
    at,
    killer,
    assisters: [],
    lane: 'middle',
    building,
  }));
}
