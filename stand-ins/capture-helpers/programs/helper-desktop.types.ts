import type { StageMessage } from '@corvantile/corv-shared/desktop/types/helper-stage';

export interface HelperWindow {
  className: string;
  title: string;
  /** While it says so, messages wait. */
  isHung(): boolean;
  /** Gives the answer. */
  onMessage(message: StageMessage): number;
}

/** Where the helpers keep what other processes can find. */
export interface HelperDesktop {
  /** Opens a window that goes with the process. */
  openWindow(window: HelperWindow): void;
  /** A named event that belongs to another process, and outlives this one. */
  plantEvent(name: string, pid: number): boolean;
}
