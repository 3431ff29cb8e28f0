/*
 * Keeps one focus flag up to date: it starts as false, each focus report on the bus overwrites it,
 * and a direct call of the setter does the same, so the later write wins. Disposal ends the
 * subscription and leaves the last value readable.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { AppStateStorage } from './app-state-storage.types';

export class AppStateStorageImpl implements AppStateStorage, Disposable {
  isAppFocused = false;
  readonly #focusReports: Disposable;

  constructor(bus: BaseEventBus) {
    this.#focusReports = bus.addEventListener(CommonEventBusKeys.APP_FOCUS_CHANGED, (isFocused) =>
      this.setIsAppFocused(isFocused),
    );
  }

  setIsAppFocused(value: boolean): void {
    this.isAppFocused = value;
  }

  [Symbol.dispose](): void {
    dispose(this.#focusReports);
  }
}
