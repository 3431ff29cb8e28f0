/** A scene of a tour. */
export interface Stop {
  name: string;
  /** What there is to see, or to try. */
  caption: string;
  /** Takes the match there from the stop before, and waits for whatever the app needs to keep up. */
  reach(): Promise<unknown>;
  /** How long the match then runs, at its real speed. */
  seconds: number;
  /** A later stop shows what happens here, so it is played on the way there too. */
  isNeverSkipped?: boolean;
  leave?(): Promise<unknown>;
}

/** The way through one game's match. The first stop begins it. */
export interface Route {
  stops: Stop[];
  /** Lets a second of the match pass. */
  tick(): Promise<unknown>;
  /** Closes the game, wherever the match stands. */
  quit(): Promise<unknown>;
}
