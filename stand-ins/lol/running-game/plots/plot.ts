import type { Point } from '@corvantile/framework/geometry';
import type { Participant } from '../../match/line-up';

export type Lane = 'top' | 'middle' | 'bottom';

interface Deed {
  /** In seconds on the game's clock. */
  at: number;
  killer: Participant;
  assisters: Participant[];
}

export interface Kill extends Deed {
  kind: 'kill';
  victim: Participant;
  /** In the game's map units, from the blue base's corner. */
  position: Point;
}

/** The fall of a building, which belongs to the killer's enemies. */
export interface Razing extends Deed {
  kind: 'building';
  lane: Lane;
  /** In the order in which they must fall. */
  building: 'outer' | 'inner' | 'base' | 'inhibitor' | 'first-nexus-turret' | 'second-nexus-turret';
}

export interface Hunt extends Deed {
  kind: 'monster';
  monster: 'Dragon' | 'Herald' | 'Baron' | 'Horde';
  dragonType?: 'Fire' | 'Earth' | 'Water' | 'Air';
  /** Taken from under the hands of the team that fought it. */
  isStolen?: boolean;
}

export type Incident = Kill | Razing | Hunt;

/** Three augments or prismatic items by name, shown to the player at this computer. */
export interface Offer {
  at: number;
  names: [string, string, string];
  pickedAt: number;
  picked: string;
}

/** How fast a participant grows. */
export interface Pace {
  /** 1 for a solo lane of Summoner's Rift. */
  experience: number;
  creepsPerMinute: number;
  /** The share of the jungle's monsters among them. */
  monsterShare: number;
  wardScorePerMinute: number;
  /** Comes without any doing. */
  goldPerSecond: number;
}

/** What happens in one game. Everything else, from levels to items and damage, follows from it in the `Chronicle`. */
export interface Plot {
  startGold: number;
  startLevel: number;
  goldPerKill: number;
  build: 'usual' | 'arena';
  paceOf(participant: Participant): Pace;
  /** When a participant is at the shop, beside the start. */
  shopVisitsOf(participant: Participant, deaths: number[]): number[];
  /** In order of time. */
  incidents: Incident[];
  offers: Offer[];
  chat: [at: number, line: string][];
  /** In seconds. From then on the game no longer lists the bot laners' boots. */
  botQuestEnd?: number;
  /** The teams, the winner first. */
  placements: number[];
}
