/*
 * Turns the raw events of the running game into a small union of typed ones, and answers questions
 * about them. Raw events enter through `normalizeGameEvents`, which hands them one by one to
 * `normalizeGameEvent`; there the guards on `EventName` pick the shape to build, and kinds without
 * a guard are dropped. What comes out carries `eventName`, and a second set of guards narrows by
 * it for the code that reads the events. The side of a fallen building is worked out on demand
 * from its name. Nothing here keeps state between calls.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { LolLiveData_EventName as Name } from '../types/live-event-names';
import type { LiveApiEvent, LolLiveData, TeamSide } from './live-client-data';

interface EventOf<Kind> {
  eventName: Kind;
  eventID: number;
  /** In seconds of game time. */
  eventTime: number;
}

/** The names are the game's: players without their tag line, or minions, turrets and monsters. */
interface KillOf<Kind> extends EventOf<Kind> {
  /** Empty when the game names nobody. */
  killerGameName: string;
  assistersGameNames: string[];
}

export type ChampionKillEvent = KillOf<'ChampionKill'> & { victimGameName: string };
export type MonsterKillEvent = KillOf<'DragonKill' | 'HeraldKill' | 'BaronKill'> & { stolen: boolean };
export type TurretKillEvent = KillOf<'TurretKilled'> & { turretKilled: string };
export type InhibitorKillEvent = KillOf<'InhibKilled'> & { inhibKilled: string };
export type MultikillEvent = EventOf<'Multikill'> & { killerGameName: string; killStreak: number };
/** `recipient` is in lower case. */
export type FirstBloodEvent = EventOf<'FirstBlood'> & { recipient?: string };

export type LiveGameEvent =
  | ChampionKillEvent
  | MonsterKillEvent
  | TurretKillEvent
  | InhibitorKillEvent
  | MultikillEvent
  | FirstBloodEvent;

/**
 * Both guards for monsters spread this list, so a kind added here reaches the two together. `as
 * const` keeps the three literal names, without which the raw guard would narrow less sharply.
 */
const MONSTER_KILLS = [Name.DRAGON_KILL, Name.HERALD_KILL, Name.BARON_KILL] as const;

function isReceived<Kind extends Name>(...kinds: Kind[]) {
  return (event: LiveApiEvent): event is LiveApiEvent & { EventName: Kind } =>
    kinds.includes(event.EventName as Kind);
}

export const isChampionKillLiveApiEvent = isReceived(Name.CHAMPION_KILL);
export const isFistBloodLiveApiEvent = isReceived(Name.FIRST_BLOOD);
export const isMultikillLiveApiEvent = isReceived(Name.MULTI_KILL);
export const isMonsterKillLiveApiEvent = isReceived(...MONSTER_KILLS);
export const isTurretKillLiveApiEvent = isReceived(Name.TURRET_KILLED);
export const isInhibitorKillLiveApiEvent = isReceived(Name.INHIBITOR_KILLED);

function isOfKind<Kind extends LiveGameEvent>(...names: Kind['eventName'][]) {
  return (event: LiveGameEvent): event is Kind => names.includes(event.eventName);
}

export const isChampionKillEvent = isOfKind<ChampionKillEvent>(Name.CHAMPION_KILL);
export const isChampionKillGameEvent = isChampionKillEvent;
export const isFistBloodEvent = isOfKind<FirstBloodEvent>(Name.FIRST_BLOOD);
export const isMultikillEvent = isOfKind<MultikillEvent>(Name.MULTI_KILL);
export const isMonsterKillEvent = isOfKind<MonsterKillEvent>(...MONSTER_KILLS);
export const isTurretKillEvent = isOfKind<TurretKillEvent>(Name.TURRET_KILLED);
export const isInhibitorKillEvent = isOfKind<InhibitorKillEvent>(Name.INHIBITOR_KILLED);

/**
 * Compares exactly, so an event with streak 5 is a pentakill and not a quadkill as well. A streak
 * that could not be read is NaN and equals no number.
 */
function isMultikillOf(kills: number) {
  return (event: LiveGameEvent): boolean => isMultikillEvent(event) && event.killStreak === kills;
}

// @unused
export const isDoublekillEvent = isMultikillOf(2);
// @unused
export const isTriplekillEvent = isMultikillOf(3);
export const isQuadkillEvent = isMultikillOf(4);
// @unused
export const isPentakillEvent = isMultikillOf(5);

/** First blood only repeats the kill before it, and so starts no clip. */
export function isEventForHighlight(event: LiveGameEvent): event is Exclude<LiveGameEvent, FirstBloodEvent> {
  // Works because `normalizeGameEvent` sets this key on kills and multikills even if nobody is
  // named, with an empty text. A new kind that has the key becomes a highlight too.
  return 'killerGameName' in event;
}

/** The second part of a building's name: `Turret_T1_L_03_A` until 2024, `Turret_TOrder_L0_P3_3795288474` since. */
const BUILDING_OWNERS = new Map<Nullable<string>, TeamSide>([
  ['T1', 'ORDER'],
  ['TOrder', 'ORDER'],
  ['T2', 'CHAOS'],
  ['TChaos', 'CHAOS'],
]);

/** The side that has lost the turret. */
export function getTurretSide({ turretKilled }: Pick<TurretKillEvent, 'turretKilled'>): TeamSide | null {
  // `Turret_T1_L_03_A` splits into `Turret`, `T1` and so on, and `T1` gives ORDER. A name without
  // an underscore has no second part, so the lookup finds nothing and null comes back.
  return BUILDING_OWNERS.get(turretKilled.split('_')[1]) ?? null;
}

export function getInhibitorSide({ inhibKilled }: Pick<InhibitorKillEvent, 'inhibKilled'>): TeamSide | null {
  return getTurretSide({ turretKilled: inhibKilled });
}

/** A turret of no known side counts as the enemy's. */
export function isEnemyTurretKillEvent(playerSide: TeamSide, event: LiveGameEvent): boolean {
  return isTurretKillEvent(event) && getTurretSide(event) !== playerSide;
}

export function isAllyTurretKillEvent(playerSide: TeamSide, event: LiveGameEvent): boolean {
  // An unknown side is null and equals neither side, so such a turret is not an ally's; for a
  // turret kill exactly one of this and `isEnemyTurretKillEvent` is true.
  return isTurretKillEvent(event) && getTurretSide(event) === playerSide;
}

export function normalizeGameEvents(events: LolLiveData['events']): LiveGameEvent[] {
  // A missing list gives an empty one. Empty entries vanish here, as do the kinds that give null,
  // because `flatMap` drops the empty array; the rest keep their order.
  return (events?.Events ?? []).flatMap((event) => (event && normalizeGameEvent(event)) ?? []);
}

/** Null for the kinds that the app has no use for. */
export function normalizeGameEvent(event: LiveApiEvent): LiveGameEvent | null {
  // A missing or unreadable time becomes 0, since `Number` would give NaN and spoil later
  // comparisons.
  const common = { eventID: event.EventID, eventTime: Number(event.EventTime) || 0 };
  const killerGameName = event.KillerName ?? '';
  const kill = { ...common, killerGameName, assistersGameNames: event.Assisters ?? [] };
  if (isInhibitorKillLiveApiEvent(event))
    return { eventName: event.EventName, ...kill, inhibKilled: event.InhibKilled ?? '' };
  if (isTurretKillLiveApiEvent(event))
    return { eventName: event.EventName, ...kill, turretKilled: event.TurretKilled ?? '' };
  if (isMonsterKillLiveApiEvent(event))
    return { eventName: event.EventName, ...kill, stolen: event.Stolen === 'True' };
  if (isMultikillLiveApiEvent(event))
    return { eventName: event.EventName, ...common, killerGameName, killStreak: Number(event.KillStreak) };
  if (isChampionKillLiveApiEvent(event))
    return { eventName: event.EventName, ...kill, victimGameName: event.VictimName ?? '' };
  if (isFistBloodLiveApiEvent(event))
    return { eventName: event.EventName, ...common, recipient: event.Recipient?.toLowerCase() };
  return null;
}
