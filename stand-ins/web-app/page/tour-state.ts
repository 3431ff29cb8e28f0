export type TourGame = 'lol' | 'tft';

export interface TourState {
  status: 'idle' | 'playing' | 'paused';
  /** The last tour stays here after its end, so that one can go back to a scene. */
  game?: TourGame;
  scenes: string[];
  index?: number;
  caption?: string;
}
