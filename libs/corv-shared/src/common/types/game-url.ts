import { type EnumValue, isStrEnumValue } from '../utils/enums';
import { createDict, objectKeys } from '../utils/object';
import { Game } from './game';

/** The first path segment of a game's pages. A game whose segment is not its slug gets a row here. */
export const GameUrl = { ...Game } as const;
export type GameUrl = EnumValue<typeof GameUrl>;

const pairs = objectKeys(Game).map((key) => [Game[key], GameUrl[key]] as const);

export const GAME_TO_URL = createDict(Object.fromEntries(pairs)) as Readonly<Record<Game, GameUrl>>;

export const GAME_BY_URL_SEGMENT: Readonly<Record<string, Game>> = createDict(
  Object.fromEntries(pairs.map(([game, segment]) => [segment, game])),
);

/** Longest first, so that a pattern built from the list tries "poe-2" before "poe". */
export const GAME_URL_SEGMENTS: readonly GameUrl[] = Object.values(GameUrl).sort(
  (a, b) => b.length - a.length,
);

export function toGameUrl(game: Game): GameUrl;
export function toGameUrl(game: string): GameUrl | undefined;
export function toGameUrl(game: string): GameUrl | undefined {
  return isStrEnumValue(Game, game) ? GAME_TO_URL[game] : undefined;
}

export function fromGameUrlSegment(segment: string): Game | null {
  return GAME_BY_URL_SEGMENT[segment] ?? null;
}

/** For slugs from manifests: a game that is not in the table has its pages under its own slug. */
export function toGameUrlSegment(rawGameSlug: string): string {
  return toGameUrl(rawGameSlug) ?? rawGameSlug;
}
