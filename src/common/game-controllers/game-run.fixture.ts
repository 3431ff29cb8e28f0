import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameBound } from './base-game-controller';

export function reportOf(classId: number, pid = 4711): GameLaunchedEvent {
  return { classId, name: 'Game', pid };
}

/** Tells `step` of each start and stop, and takes as long as that does. */
export class StepController implements GameBound {
  constructor(
    private readonly name: string,
    private readonly step: (what: string) => unknown,
  ) {}

  async onGameStarted(): Promise<void> {
    await this.step(`start ${this.name}`);
  }

  async onGameStopped(): Promise<void> {
    await this.step(`stop ${this.name}`);
  }
}
