/*
 * Answers questions about displays from two sources: the list and its count come from a stored
 * snapshot, while the primary display and a window's display are asked of the runtime on each
 * call. The snapshot changes only through updateData, so callers have to run it before the list
 * holds anything and again after displays change.
 */
import type { DisplayInfo, DisplaysData } from '@corvantile/corv-shared/desktop/types/display';
import type { Displays } from '@corvantile/platform/runtime/displays.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { DisplaysService } from './displays-service.types';
import { convertDisplay, mapDisplays } from './displays-service.utils';

const logger = getLogger(LoggingCategory.DisplaysService);

export class DisplaysServiceImpl implements DisplaysService {
  readonly #displays: Displays;
  #snapshot: readonly DisplayInfo[] = [];

  constructor({ displays }: Pick<Runtime, 'displays'>) {
    this.#displays = displays;
  }

  getDisplays(): readonly DisplayInfo[] {
    return this.#snapshot;
  }

  getDisplaysCount(): number {
    return this.#snapshot.length;
  }

  getPrimaryDisplay(): DisplayInfo {
    return convertDisplay(this.#displays, this.#displays.primary());
  }

  /**
   * The parts can disagree: after a display change the live primary display may be missing from
   * the older list.
   */
  getData(): DisplaysData {
    return {
      displays: this.getDisplays(),
      displaysCount: this.getDisplaysCount(),
      primaryDisplay: this.getPrimaryDisplay(),
    };
  }

  getDisplayForWindow(window: Pick<AppWindow, 'getBounds'>): DisplayInfo {
    return convertDisplay(this.#displays, this.#displays.nearestTo(window.getBounds()));
  }

  updateData(): void {
    try {
      // The assignment comes last, so a failing query keeps the previous list.
      this.#snapshot = mapDisplays(this.#displays);
    } catch (error) {
      logger.error('Unable to get display list', error);
    }
  }
}
