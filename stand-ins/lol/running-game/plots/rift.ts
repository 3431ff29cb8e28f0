/*
 * Writes out one fixed half-hour game as a plot: who kills, razes and hunts what at which clock
 * time, with growth rates, shop visits and chat lines beside it. People are named by seat, an
 * index into the match's participants, so the script fits whichever names and champions the match
 * has. Small helpers turn each scripted line into an incident, and the list is handed over in the
 * order in which it is written.
 */
import type { Point } from '@corvantile/framework/geometry';
import type { Participant } from '../../match/line-up';
import { type ClockTime, type Match, secondsOfClock } from '../../match/script';
import type { Hunt, Incident, Lane, Pace, Plot, Razing } from './plot';

/** The seats: the player's team, then the enemy's. */
const [TOP, JUNGLE, PLAYER, CARRY, SUPPORT, FOE_TOP, FOE_JUNGLE, FOE_MID, FOE_CARRY, FOE_SUPPORT] = [
  0, 1, 2, 3, 4, 5, 6, 7, 8, 9,
] as const;

/**
 * `satisfies` checks the points but keeps the literal keys, so a misspelt place in the script
 * below doesn't compile.
 */
const PLACES = {
  top: { x: 2300, y: 12_600 },
  middle: { x: 7500, y: 7400 },
  bottom: { x: 12_700, y: 2400 },
  dragonPit: { x: 9866, y: 4414 },
  baronPit: { x: 5007, y: 10_471 },
  enemyTurret: { x: 9600, y: 9900 },
  enemyJungle: { x: 11_000, y: 7000 },
  enemyBase: { x: 12_000, y: 12_100 },
} satisfies Record<string, Point>;

/**
 * Spread first into the paces below, so that what follows replaces it. The jungler keeps only the
 * gold rate from here.
 */
const LANER = { experience: 1, monsterShare: 0.04, wardScorePerMinute: 0.7, goldPerSecond: 2 };

/** From top to support. The two of the bottom lane share its experience. */
const PACES: Pace[] = [
  { ...LANER, creepsPerMinute: 7.2 },
  { ...LANER, creepsPerMinute: 6, experience: 0.92, monsterShare: 0.85, wardScorePerMinute: 1 },
  { ...LANER, creepsPerMinute: 7.9 },
  { ...LANER, creepsPerMinute: 8.3, experience: 0.86 },
  { creepsPerMinute: 1.2, experience: 0.76, monsterShare: 0, wardScorePerMinute: 2.3, goldPerSecond: 3.1 },
];

const SECONDS_BETWEEN_RECALLS = 230;
/**
 * 14:50 on the clock. The carry's chat line and `botQuestEnd` both take it, so the announcement
 * and the end of the quest stay at the same second.
 */
const BOT_QUEST_END = 890;

/** Half an hour that the player's team wins. The player takes first blood, dies three times, and has a triple kill. */
export function riftPlot(match: Match): Plot {
  const { participants } = match;
  const named = (seat: number) => {
    const { gameName, champion } = participants[seat]!.account;
    return `${gameName} (${champion.name})`;
  };
  return {
    startGold: 500,
    startLevel: 1,
    goldPerKill: 300,
    build: 'usual',
    paceOf: ({ cellId, team }) => {
      const pace = PACES[cellId % PACES.length]!;
      // Team 1 gains experience and creeps six per cent more slowly, while wards, gold and monster
      // share stay equal. Cell 7 on team 1 takes the third pace, as 7 % 5 = 2, and its 7.9 creeps
      // a minute become 7.426.
      const form = team === 0 ? 1 : 0.94;
      return { ...pace, experience: pace.experience * form, creepsPerMinute: pace.creepsPerMinute * form };
    },
    // Recalls are staggered by nine seconds a cell: cell 2 shops at 328, 558 and so on up to 1708.
    // The deaths stand in front, so the list as a whole isn't in order of time.
    shopVisitsOf: ({ cellId }, deaths) => [
      ...deaths,
      ...Array.from({ length: 7 }, (_, round) => 310 + cellId * 9 + round * SECONDS_BETWEEN_RECALLS),
    ],
    incidents: incidentsAmong(participants),
    offers: [],
    chat: [
      [12, `[All] ${named(SUPPORT)}: good luck, have fun`],
      [BOT_QUEST_END, `${named(CARRY)}: Bot Quest Complete`],
      [994, `${named(JUNGLE)}: what a play`],
      [1790, `[All] ${named(FOE_TOP)}: gg`],
    ],
    botQuestEnd: BOT_QUEST_END,
    placements: [0, 1],
  };
}

function incidentsAmong(participants: Participant[]): Incident[] {
  /** The first seat is the killer's. */
  const deed = (time: ClockTime, seats: number[]) => {
    // A single seat leaves the assisters empty. An empty list would leave no killer, which the `!`
    // below hides from the compiler, so a call must name at least one seat.
    const [killer, ...assisters] = seats.map((seat) => participants[seat]!);
    return { at: secondsOfClock(time), killer: killer!, assisters };
  };
  // Seats are plain numbers, so the compiler can't notice a killer and a victim that were swapped.
  // The list holds those who did it, the number after it the one who falls.
  const kill = (time: ClockTime, seats: number[], victim: number, place: keyof typeof PLACES): Incident => ({
    kind: 'kill',
    ...deed(time, seats),
    victim: participants[victim]!,
    position: PLACES[place],
  });
  const raze = (time: ClockTime, seats: number[], lane: Lane, building: Razing['building']): Incident => ({
    kind: 'building',
    ...deed(time, seats),
    lane,
    building,
  });
  // `more` is spread last and carries what only some hunts have, such as a dragon's type or a
  // theft.
  const hunt = (
    time: ClockTime,
    seats: number[],
    monster: Hunt['monster'],
    more?: Partial<Hunt>,
  ): Incident => ({
    kind: 'monster',
    ...deed(time, seats),
    monster,
    ...more,
  });
  // Entries must stand in order of time, since `riftPlot` doesn't sort them. A team's buildings in
  // a lane fall from the outside in: the enemy's middle lane loses its outer turret at 16:50, the
  // inner at 23:20, the base turret at 28:22 and the inhibitor at 28:31, while the outer one at
  // 19:55 is the player's own. Whoever falls is left out of the rest of that fight, as the
  // support, killed at 16:16, is of the kills up to 16:29.
  return [
    kill('3:24', [PLAYER, JUNGLE], FOE_MID, 'middle'),
    kill('4:51', [FOE_CARRY, FOE_SUPPORT], SUPPORT, 'bottom'),
    kill('5:58', [FOE_TOP], TOP, 'top'),
    hunt('6:40', [FOE_JUNGLE, FOE_SUPPORT], 'Dragon', { dragonType: 'Water' }),
    kill('7:37', [FOE_JUNGLE, FOE_MID], PLAYER, 'middle'),
    hunt('8:30', [JUNGLE, TOP], 'Horde'),
    kill('9:46', [CARRY, PLAYER, SUPPORT], FOE_SUPPORT, 'bottom'),
    kill('9:52', [CARRY, PLAYER, SUPPORT], FOE_CARRY, 'bottom'),
    kill('11:18', [PLAYER], FOE_MID, 'middle'),
    hunt('12:05', [JUNGLE, PLAYER, CARRY], 'Dragon', { dragonType: 'Earth' }),
    kill('12:44', [FOE_TOP, FOE_JUNGLE], TOP, 'top'),
    raze('13:10', [CARRY, SUPPORT], 'bottom', 'outer'),
    raze('13:48', [FOE_TOP], 'top', 'outer'),
    hunt('15:20', [JUNGLE, TOP], 'Herald'),

    // The fight in the middle that turns the game.
    kill('16:16', [FOE_MID, FOE_JUNGLE], SUPPORT, 'middle'),
    kill('16:21', [PLAYER, JUNGLE, CARRY], FOE_JUNGLE, 'middle'),
    kill('16:25', [PLAYER, JUNGLE], FOE_MID, 'middle'),
    kill('16:29', [PLAYER, CARRY], FOE_CARRY, 'middle'),
    raze('16:50', [PLAYER, JUNGLE, CARRY], 'middle', 'outer'),
    hunt('17:35', [JUNGLE, CARRY, SUPPORT], 'Dragon', { dragonType: 'Fire' }),

    kill('19:08', [PLAYER, TOP], FOE_SUPPORT, 'enemyTurret'),
    kill('19:12', [FOE_CARRY, FOE_MID, FOE_TOP], PLAYER, 'enemyTurret'),
    kill('19:18', [FOE_CARRY, FOE_TOP], TOP, 'enemyTurret'),
    raze('19:55', [FOE_CARRY, FOE_MID], 'middle', 'outer'),
    raze('21:10', [TOP], 'top', 'outer'),
    kill('22:31', [JUNGLE, PLAYER, SUPPORT], FOE_MID, 'dragonPit'),
    hunt('22:48', [FOE_JUNGLE], 'Dragon', { dragonType: 'Fire', isStolen: true }),
    kill('22:51', [CARRY, JUNGLE, PLAYER], FOE_JUNGLE, 'dragonPit'),
    raze('23:20', [CARRY, PLAYER, SUPPORT], 'middle', 'inner'),
    kill('24:14', [FOE_JUNGLE], PLAYER, 'enemyJungle'),

    kill('26:02', [PLAYER, JUNGLE, SUPPORT], FOE_JUNGLE, 'baronPit'),
    kill('26:07', [PLAYER, TOP], FOE_SUPPORT, 'baronPit'),
    kill('26:11', [FOE_TOP, FOE_MID], SUPPORT, 'baronPit'),
    hunt('26:34', [JUNGLE, TOP, PLAYER, CARRY], 'Baron'),
    raze('27:40', [TOP], 'bottom', 'inner'),
    raze('28:22', [CARRY, PLAYER, JUNGLE], 'middle', 'base'),
    raze('28:31', [PLAYER, CARRY], 'middle', 'inhibitor'),

    // All five fall before their nexus.
    kill('29:10', [TOP, PLAYER, SUPPORT], FOE_SUPPORT, 'enemyBase'),
    kill('29:13', [PLAYER, TOP, CARRY], FOE_CARRY, 'enemyBase'),
    kill('29:16', [FOE_MID, FOE_TOP], JUNGLE, 'enemyBase'),
    kill('29:19', [CARRY, PLAYER, SUPPORT], FOE_MID, 'enemyBase'),
    kill('29:23', [CARRY, TOP], FOE_JUNGLE, 'enemyBase'),
    kill('29:28', [TOP, PLAYER, CARRY, SUPPORT], FOE_TOP, 'enemyBase'),
    raze('29:38', [CARRY, TOP, PLAYER], 'middle', 'first-nexus-turret'),
    raze('29:46', [TOP, CARRY, PLAYER], 'middle', 'second-nexus-turret'),
  ];
}
