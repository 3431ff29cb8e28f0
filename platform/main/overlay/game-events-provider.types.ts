import type { GepGameEvent, GepInfoUpdate } from '@corvantile/corv-shared/desktop/events/game-events';
import type { EventSource } from '@corvantile/framework/emitter';

export interface DetectedGame {
  isElevated: boolean;
  pid: number;
  fullPath: string;
  commandLine: string;
}

export interface GameEventsProviderEvents {
  /** Updates and events of a game flow only after `enable`. */
  'game-detected': [detection: { enable(): void }, gameId: number, name: string, game: DetectedGame];
  'game-exit': [gameId: number, name: string, pid: number];
  'elevated-privileges-required': [gameId: number, name: string, pid: number];
  'new-info-update': [gameId: number, update: GepInfoUpdate];
  'new-game-event': [gameId: number, event: GepGameEvent];
  error: [gameId: number, error: unknown, ...details: unknown[]];
}

/** From category to its keys and their current values. */
export type GameInfoSnapshot = Record<string, Record<string, unknown>>;

/** The package "gep": what happens inside the running games. */
export interface GameEventsProvider extends EventSource<GameEventsProviderEvents> {
  getSupportedGames(): Promise<{ id: number; name: string }[]>;
  getFeatures(gameId: number): Promise<string[]>;
  setRequiredFeatures(gameId: number, features: string[]): Promise<void>;
  getInfo(gameId: number): Promise<GameInfoSnapshot>;
  removeAllListeners(): void;
}
