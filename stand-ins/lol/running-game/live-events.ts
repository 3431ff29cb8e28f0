/*
 * Turns the chronicle's incidents into the event list of the live data. Each incident up to the
 * asked time becomes one or more events, depending on its kind, and the fixed events of start and
 * end join them. The list is then cut to what the player can know, sorted and numbered. Nothing is
 * stored, so the same arguments give the same list.
 */
import { hash } from '../../art/svg';
import type { Participant } from '../match/line-up';
import { isHidden } from '../match/quirks';
import type { Chronicle } from './chronicle';
import type { Hunt, Incident, Kill, Razing } from './plots/plot';

type Told = { EventName: string; EventTime: number } & Record<string, unknown>;

const LANE_NUMBERS = { bottom: 0, middle: 1, top: 2 };
/**
 * `base` and `inhibitor` share a number, which is why the building's name also goes into the hash
 * below.
 */
const PLACE_NUMBERS: Record<Razing['building'], number> = {
  outer: 3,
  inner: 2,
  base: 1,
  inhibitor: 1,
  'first-nexus-turret': 4,
  'second-nexus-turret': 5,
};

/** The game names players without their tag line, and those in streamer mode by champion. */
export const nameInGame = ({ match }: Chronicle, participant: Participant) => {
  const { gameName, champion } = participant.account;
  return match.quirks.isStreaming || isHidden(match, participant) ? champion.name : gameName;
};

/** The game's list of events: all that it has seen, numbered from 0. */
export function liveEventsOf(chronicle: Chronicle, time: number, knownFrom = 0) {
  const { scenes, player } = chronicle.match;
  // Only the team in first place wins; any other placement is a loss.
  const result = chronicle.plot.placements[0] === player.team ? 'Win' : 'Lose';
  const events: Told[] = [
    { EventName: 'GameStart', EventTime: 0.04 },
    { EventName: 'MinionsSpawning', EventTime: 65 },
    ...chronicle.incidentsUntil(time).flatMap((incident) => eventsOf(incident, chronicle)),
    { EventName: 'GameEnd', EventTime: scenes['game-over'] - 3, Result: result },
  ];
  // Numbering comes last, so after a return into the game the first event known again has the
  // number 0. The sort is stable and keeps a kill ahead of the `FirstBlood`, `Multikill` or `Ace`
  // of the same second.
  return events
    .filter(({ EventTime }) => EventTime >= knownFrom && EventTime <= time)
    .sort((a, b) => a.EventTime - b.EventTime)
    .map((event, EventID) => ({ EventID, ...event }));
}

function eventsOf(incident: Incident, chronicle: Chronicle): Told[] {
  if (incident.kind === 'monster') return [huntEvent(incident, chronicle)];
  return incident.kind === 'kill' ? killEvents(incident, chronicle) : razingEvents(incident, chronicle);
}

function deedOf({ at, killer, assisters }: Incident, chronicle: Chronicle) {
  return {
    EventTime: at,
    KillerName: nameInGame(chronicle, killer),
    Assisters: assisters.map((one) => nameInGame(chronicle, one)),
  };
}

function killEvents(kill: Kill, chronicle: Chronicle): Told[] {
  const { EventTime, KillerName } = deedOf(kill, chronicle);
  const events: Told[] = [
    { EventName: 'ChampionKill', ...deedOf(kill, chronicle), VictimName: nameInGame(chronicle, kill.victim) },
  ];
  // Compares the object itself, and relies on the plot's incidents being in order of time.
  if (chronicle.killsUntil(kill.at)[0] === kill)
    events.push({ EventName: 'FirstBlood', EventTime, Recipient: KillerName });
  const KillStreak = chronicle.multikillOf(kill);
  if (KillStreak > 1) events.push({ EventName: 'Multikill', EventTime, KillerName, KillStreak });
  // The victim of this very kill already counts as dead at `kill.at`. An ace needs a full team of
  // five, so smaller teams never give one.
  const beaten = chronicle.match.participants.filter(({ team }) => team === kill.victim.team);
  if (beaten.length === 5 && beaten.every((one) => chronicle.secondsToRespawn(one, kill.at) > 0))
    events.push({ EventName: 'Ace', EventTime, Acer: KillerName, AcingTeam: sideOf(kill.killer) });
  return events;
}

function razingEvents(razing: Razing, chronicle: Chronicle): Told[] {
  const { lane, building, killer } = razing;
  // The side is that of the building's owner, not of the killer: when team 0 takes the outer
  // bottom turret, the place is `TChaos_L0_P3`.
  const place = `T${killer.team === 0 ? 'Chaos' : 'Order'}_L${LANE_NUMBERS[lane]}_P${PLACE_NUMBERS[building]}`;
  const name = `${place}_${hash(place + building)}`;
  const deed = deedOf(razing, chronicle);
  // Returns early, so an inhibitor never brings a `FirstBrick`.
  if (building === 'inhibitor') return [{ EventName: 'InhibKilled', ...deed, InhibKilled: `Inhib_${name}` }];
  const events: Told[] = [{ EventName: 'TurretKilled', ...deed, TurretKilled: `Turret_${name}` }];
  if (chronicle.plot.incidents.find(({ kind }) => kind === 'building') === razing)
    events.push({ EventName: 'FirstBrick', EventTime: deed.EventTime, KillerName: deed.KillerName });
  return events;
}

function huntEvent(hunt: Hunt, chronicle: Chronicle): Told {
  // The game writes these as words, not as JSON booleans.
  const Stolen = hunt.isStolen ? 'True' : 'False';
  return {
    EventName: `${hunt.monster}Kill`,
    ...deedOf(hunt, chronicle),
    DragonType: hunt.dragonType,
    Stolen,
  };
}

export function sideOf({ team }: Participant) {
  return team === 0 ? 'ORDER' : 'CHAOS';
}
