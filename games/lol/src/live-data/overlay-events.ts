// Two moments that make a champion much stronger, and that the game does not report: the levels at which the
// ultimate grows, and a finished item.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { TeamKind } from '../api/dynamic/enums.generated';
import { findPlayerByEventName } from './find-player';
import { isChampionKillGameEvent } from './game-events';
import type { LiveGameNormalizedData, LivePlayer, LivePlayerItem } from './live-game-state';
import { getGameTime, isFirstData } from './normalize-data';

/** Only the last two are generated. */
export const GameEventType = {
  GameStart: 'GameStart',
  ChampionKill: 'ChampionKill',
  FirstBlood: 'FirstBlood',
  MinionsSpawning: 'MinionsSpawning',
  LevelUp: 'LevelUp',
  ItemFinished: 'ItemFinished',
} as const;
export type GameEventType = EnumValue<typeof GameEventType>;

export interface LiveOverlayEvent {
  /** Always 0. */
  eventID: number;
  /** The game time at which it was first seen. */
  eventTime: number;
  eventName: GameEventType;
  championName: string;
  championSlug: string;
  riotId: string;
  teamKind: TeamKind;
  /** Counts the events of a game, from -1. */
  index?: number;
  /** Only in a `LevelUp`. */
  level?: number;
  /** Only in an `ItemFinished`. */
  itemName?: string;
  itemId?: string;
}

type Events = readonly LiveOverlayEvent[];

/** True keeps the candidate. */
type EventFilter = (candidate: LiveOverlayEvent, known: Events, data: LiveGameNormalizedData) => boolean;

export const championLevelsToNotify: readonly number[] = [6, 11, 16];

const ChampionsWithFilter = { VIEGO: 'viego' } as const;

/** Seconds after a takedown. Viego then slips into his victim for a while, and holds items that he never bought. */
const MuteSettings = new Map<string, number>([[ChampionsWithFilter.VIEGO, 15]]);

function eventOf(eventName: GameEventType, { championName, championSlug, riotId, team }: LivePlayer) {
  return { eventID: 0, eventTime: 0, eventName, championName, championSlug, riotId, teamKind: team };
}

export function generateLevelUpEvent(level: number, player: LivePlayer): LiveOverlayEvent {
  return { ...eventOf(GameEventType.LevelUp, player), level };
}

export function generateLevelUpEvents(player: LivePlayer): LiveOverlayEvent[] {
  return championLevelsToNotify
    .filter((level) => player.level >= level)
    .map((level) => generateLevelUpEvent(level, player));
}

export function generateFinishedItemEvent(player: LivePlayer, item: LivePlayerItem): LiveOverlayEvent {
  const { displayName: itemName, itemId } = item;
  return { ...eventOf(GameEventType.ItemFinished, player), itemName, itemId: String(itemId) };
}

export function generateFinishedItemEvents(player: LivePlayer): LiveOverlayEvent[] {
  return player.items
    .filter((item) => item.shouldShowNotification)
    .map((item) => generateFinishedItemEvent(player, item));
}

/** Everything that must have happened for the players to be as they are. */
export function generateEventsFromData({ players }: LiveGameNormalizedData): LiveOverlayEvent[] {
  return players.flatMap((player) => [
    ...generateLevelUpEvents(player),
    ...generateFinishedItemEvents(player),
  ]);
}

export function isNewLevelUpEvent({ championSlug, level }: LiveOverlayEvent, known: Events): boolean {
  return !known.some((event) => event.level === level && event.championSlug === championSlug);
}

export function isNewFinishedItemEvent({ championSlug, itemId }: LiveOverlayEvent, known: Events): boolean {
  return !known.some((event) => event.itemId === itemId && event.championSlug === championSlug);
}

const isNew: EventFilter = (candidate, known) => {
  if (candidate.eventName === GameEventType.LevelUp) return isNewLevelUpEvent(candidate, known);
  return candidate.eventName === GameEventType.ItemFinished && isNewFinishedItemEvent(candidate, known);
};

const isNotMuted: EventFilter = (candidate, _known, data) => {
  const muteTime = MuteSettings.get(candidate.championSlug);
  if (candidate.eventName !== GameEventType.ItemFinished || !muteTime) return true;
  const isThePlayer = (name: string) =>
    findPlayerByEventName(data.players, name)?.riotId === candidate.riotId;
  return !data.gameEvents.some(
    (event) =>
      isChampionKillGameEvent(event) &&
      event.eventTime > getGameTime(data) - muteTime &&
      [event.killerGameName, ...event.assistersGameNames].some(isThePlayer),
  );
};

export const EventFilters: readonly EventFilter[] = [isNew, isNotMuted];

export function compareAndGetNewEvents(
  known: Events,
  data: LiveGameNormalizedData,
  filters: readonly EventFilter[],
): LiveOverlayEvent[] {
  return generateEventsFromData(data).filter((event) => filters.every((keeps) => keeps(event, known, data)));
}

export function normalizeNewEvents(
  events: Events,
  eventTime: number,
  startIndex: number,
): LiveOverlayEvent[] {
  return events.map((event, offset) => ({ ...event, eventTime, index: startIndex + offset }));
}

export function attachEvents(known: Events, added: Events): LiveOverlayEvent[] {
  return [...known, ...added];
}

/** What the first record shows is no news: the app may have started in the middle of the match. */
export function shouldSendEvents(
  previous: Nullable<LiveGameNormalizedData>,
  next: LiveGameNormalizedData,
): boolean {
  return !isFirstData(previous, next);
}
