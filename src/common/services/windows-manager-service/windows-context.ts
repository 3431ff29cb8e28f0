/*
 * Holds the collaborators that the windows manager's parts work with, so that they act on the same
 * objects. The manager's constructor fills it once and hands it to its base class, to the waiting
 * list of unasked windows and to createWindow. The list of open windows in it is shared state.
 */
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { NativeCalls } from '@corvantile/platform/system/native/native-calls.types';
import type { ManifestRegistry } from '../../core/manifests/manifest-registry';
import type { AppFacts } from '../../core/manifests/window-entry';
import type { DisplaysService } from '../displays-service/displays-service.types';
import type { StoreService } from '../store-service/store-service.types';
import type { DisplacedWindows } from './displaced-windows';
import type { OpenWindows } from './open-windows';

/** What the parts of the windows manager share. */
export interface WindowsContext {
  readonly windows: OpenWindows;
  readonly displaced: DisplacedWindows;
  /**
   * Worked out once at construction: app folder, app origin, whether the app is packaged, and
   * version.
   */
  readonly app: AppFacts;
  readonly bus: BaseEventBus;
  readonly displays: DisplaysService;
  readonly store: StoreService;
  readonly manifests: ManifestRegistry;
  readonly runtime: Runtime;
  readonly native: NativeCalls;
  readonly clock: Clock;
}
