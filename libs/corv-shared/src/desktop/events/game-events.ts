/** The payload of `GAME_LAUNCHED` and `GAME_EXIT`. Two packages of the platform report, so most come twice. */
export interface GameLaunchedEvent {
  /** The platform's game id. */
  classId: number;
  name: string;
  /** Absent when the overlay package knows no process. */
  pid?: number;
  /** Where the executable lies. Like the command line, absent from the exit that the game events provider reports. */
  path?: string;
  /** With `***` in place of its tokens. */
  commandLine?: string;
}

/** Something that happened in a game. */
export interface GepGameEvent {
  gameId: number;
  feature: string;
  key: string;
  /** As a rule a text, for some keys one that holds JSON. */
  value: unknown;
}

/** The present value of something in a game. */
export interface GepInfoUpdate extends GepGameEvent {
  category: string;
}

/** A game that the app cannot serve. */
export interface GameError {
  gameId: number;
  /** The id's name in `OwGameId`, where it has one. */
  game?: string;
  timestamp: number;
  msg: string | null;
  /** The game runs with administrator rights and the app does not. */
  kind: 'need_to_run_as_admin';
}

export enum GameDateEventSources {
  OCR = 'OCR',
  GEP = 'GEP',
  BuildTrackerUndo = 'diablo-4.build_tracker.undo',
}

/** Something observed in a game, to be stored and uploaded. */
export interface GameDataEvent {
  /** Lets the server recognise an event that reaches it twice. */
  uuid: string;
  /** When the data was observed, in milliseconds since the epoch. */
  timestamp: number;
  /** The game's slug. */
  game: string;
  type: GameDateEventSources;
  /** Any JSON value. */
  payload: unknown;
}
