import { clamp } from '@corvantile/corv-shared/common/utils/math';
import { type Build, buildsOf } from '../data-set/builds';
import type { Item } from '../data-set/items';
import type { Participant } from '../match/line-up';
import type { Match } from '../match/script';
import { abyssPlot } from './plots/abyss';
import { arenaPlot } from './plots/arena';
import type { Incident, Kill, Plot } from './plots/plot';
import { riftPlot } from './plots/rift';
import { purchasesOf } from './purchases';

/** How a participant stands at one moment. */
export interface Standing {
  level: number;
  /** The ranks of Q, W, E and R. */
  ranks: number[];
  kills: number;
  deaths: number;
  assists: number;
  minions: number;
  monsters: number;
  wardScore: number;
  /** With the start gold. */
  goldEarned: number;
  currentGold: number;
  items: Item[];
  /** 0 while alive. */
  secondsToRespawn: number;
  maxHealth: number;
}

const PLOTS_BY_MAP: Record<number, (match: Match) => Plot> = { 11: riftPlot, 12: abyssPlot, 30: arenaPlot };

/** When a solo lane reaches each level, in seconds. */
const LEVEL_TIMES = [
  0, 95, 135, 195, 260, 335, 415, 510, 615, 735, 868, 1000, 1140, 1290, 1440, 1590, 1760, 1950,
];

/** The scene `lane` lies within these seconds, after level 11. */
const SECONDS_TO_SPEND_A_POINT = 8;
const FIRST_SHOPPING = 5;
const MINIONS_MEET = 90;
const GOLD = { creep: 21, assistShare: 0.35, objectiveForEach: 110 };

/**
 * The facts of one game, for any moment of it. The live data and the provider's reports are views of it, and so
 * must be whatever the client says after the game.
 */
export class Chronicle {
  readonly match: Match;
  readonly plot: Plot;

  constructor(match: Match) {
    this.match = match;
    this.plot = PLOTS_BY_MAP[match.mode.queue.mapId]!(match);
  }

  incidentsUntil(time: number): Incident[] {
    return this.plot.incidents.filter(({ at }) => at <= time);
  }

  killsUntil(time: number): Kill[] {
    return this.incidentsUntil(time).filter((incident) => incident.kind === 'kill');
  }

  buildOf({ account }: Participant): Build {
    return buildsOf(account.champion)[this.plot.build];
  }

  levelOf(participant: Participant, time: number): number {
    const headStart = LEVEL_TIMES[this.plot.startLevel - 1]!;
    const learned = headStart + Math.max(time, 0) * this.plot.paceOf(participant).experience;
    return LEVEL_TIMES.findLastIndex((needed) => needed <= learned) + 1;
  }

  /** The higher the level, the longer a death lasts. */
  secondsToRespawn(participant: Participant, time: number): number {
    const death = this.killsUntil(time).findLast(({ victim }) => victim === participant);
    return death ? Math.max(death.at + 6 + 2.2 * this.levelOf(participant, death.at) - time, 0) : 0;
  }

  creepsOf(participant: Participant, time: number): number {
    return Math.floor(
      (Math.max(time - MINIONS_MEET, 0) / 60) * this.plot.paceOf(participant).creepsPerMinute,
    );
  }

  standingOf(participant: Participant, time: number): Standing {
    const pace = this.plot.paceOf(participant);
    const creeps = this.creepsOf(participant, time);
    const monsters = Math.floor(creeps * pace.monsterShare);
    const goldEarned = this.#goldEarned(participant, time);
    const { items, spent } = this.#inventoryOf(participant, time);
    const level = this.levelOf(participant, time);
    return {
      level,
      ranks: this.#ranksOf(participant, time),
      ...this.#scoresOf(participant, time),
      minions: creeps - monsters,
      monsters,
      wardScore: (Math.max(time - MINIONS_MEET, 0) / 60) * pace.wardScorePerMinute,
      goldEarned,
      currentGold: goldEarned - spent,
      items,
      secondsToRespawn: this.secondsToRespawn(participant, time),
      maxHealth: 500 + 98 * level,
    };
  }

  /** What the items cost that the game has shown: boots bought in the quest's slot are seen by nobody. */
  shownWorthOf(participant: Participant, time: number): number {
    const { botQuestEnd = Infinity } = this.plot;
    const lastSeen = participant.position === 'BOTTOM' ? Math.min(time, botQuestEnd) : time;
    const costOf = (at: number, areBoots: boolean) =>
      this.standingOf(participant, at)
        .items.filter(({ type }) => (type === 'boots') === areBoots)
        .reduce((sum, { cost }) => sum + cost, 0);
    return costOf(time, false) + costOf(lastSeen, true);
  }

  /** 2 for the second of a double kill, and so on: each must follow the one before within ten seconds. */
  multikillOf(kill: Kill): number {
    const before = this.killsUntil(kill.at).findLast(
      ({ killer, at }) => killer === kill.killer && at < kill.at,
    );
    return before && kill.at - before.at <= 10 ? clamp(this.multikillOf(before) + 1, 2, 5) : 1;
  }

  #scoresOf(participant: Participant, time: number): Pick<Standing, 'kills' | 'deaths' | 'assists'> {
    const kills = this.killsUntil(time);
    return {
      kills: kills.filter(({ killer }) => killer === participant).length,
      deaths: kills.filter(({ victim }) => victim === participant).length,
      assists: kills.filter(({ assisters }) => assisters.includes(participant)).length,
    };
  }

  #ranksOf(participant: Participant, time: number): number[] {
    const since = time - SECONDS_TO_SPEND_A_POINT;
    const spent = this.buildOf(participant).skillOrder.slice(
      0,
      since < 0 ? 0 : this.levelOf(participant, since),
    );
    return [1, 2, 3, 4].map((skill) => spent.filter((one) => one === skill).length);
  }

  #goldEarned(participant: Participant, time: number): number {
    const { startGold, goldPerKill } = this.plot;
    const { kills, assists } = this.#scoresOf(participant, time);
    const objectives = this.incidentsUntil(time).filter(
      ({ kind, killer }) => kind !== 'kill' && killer.team === participant.team,
    );
    return (
      startGold +
      Math.max(time - MINIONS_MEET, 0) * this.plot.paceOf(participant).goldPerSecond +
      this.creepsOf(participant, time) * GOLD.creep +
      (kills + assists * GOLD.assistShare) * goldPerKill +
      objectives.length * GOLD.objectiveForEach
    );
  }

  /** At each visit to the shop, a player buys as much of the build as the gold allows. */
  #inventoryOf(participant: Participant, time: number) {
    const deaths = this.killsUntil(time).flatMap(({ victim, at }) => (victim === participant ? at : []));
    const visits = [FIRST_SHOPPING, ...this.plot.shopVisitsOf(participant, deaths)].filter(
      (at) => at <= time,
    );
    const budget = visits.length > 0 ? this.#goldEarned(participant, Math.max(...visits)) : 0;
    return purchasesOf(this.buildOf(participant)).findLast(({ spent }) => spent <= budget)!;
  }
}
