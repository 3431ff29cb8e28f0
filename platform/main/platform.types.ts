/*
 * Gathers the services that the main process gets from its platform into one read-only object;
 * `control` may be undefined, so whoever uses it must check first.
 */
import type { Clock } from '@corvantile/framework/time/clock';
import type { CapturePlatform } from './capture/capture-platform.types';
import type { Control } from './control/control.types';
import type { OverlayPlatform } from './overlay/overlay-platform.types';
import type { Runtime } from './runtime/runtime.types';
import type { System } from './system/system.types';

export interface Platform {
  readonly runtime: Runtime;
  readonly overlay: OverlayPlatform;
  readonly system: System;
  readonly capture: CapturePlatform;
  readonly clock: Clock;
  readonly control: Control | undefined;
}
