/*
 * Gives the rest of the app the runtime's folders and passes consent calls on to the overlay
 * platform. From its construction until its disposal it also logs what happens to the overlay
 * packages.
 */
import type {
  AdPrivacyWindowOptions,
  OverlayPlatform,
} from '@corvantile/platform/overlay/overlay-platform.types';
import type { AppPaths } from '@corvantile/platform/runtime/app.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { PlatformService } from './platform-service.types';

const logger = getLogger(LoggingCategory.OWPlatformService);
const AD_PRIVACY_WINDOW = { backgroundColor: '#151136', height: 600 };

export class PlatformServiceImpl implements PlatformService, Disposable {
  readonly paths: PlatformService['paths'];
  readonly #appPaths: AppPaths;
  readonly #overlay: OverlayPlatform;
  /**
   * Holds the package subscriptions; without their disposal the listeners would outlive the
   * service.
   */
  readonly #owned = new DisposableStack();

  constructor({ app }: Pick<Runtime, 'app'>, overlay: OverlayPlatform) {
    this.#appPaths = app.paths;
    this.#overlay = overlay;
    this.paths = { logs: app.paths.logs };
    logger.info(`init Platform service for OW, logging into ${overlay.logsFolder}`);
    for (const subscription of logPackageEvents(overlay)) this.#owned.use(subscription);
  }

  getPath(name: string): string | null {
    // Only own keys count. A plain lookup would also find inherited names such as "constructor"
    // and answer a function instead of a path.
    if (Object.hasOwn(this.#appPaths, name)) return this.#appPaths[name as keyof AppPaths];
    logger.error(`unable to get path for ${name}`);
    return null;
  }

  getUTMParams(): undefined {}

  openAdPrivacySettingsWindow(options?: AdPrivacyWindowOptions | null): Promise<void> {
    // Later fields win, so { height: 800 } keeps the default colour and replaces 600. Spreading
    // null or undefined adds nothing.
    return this.#overlay.openAdPrivacySettingsWindow({ ...AD_PRIVACY_WINDOW, ...options });
  }

  getIsCmpRequired(): Promise<boolean> {
    return this.#overlay.isCmpRequired();
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
  }
}

/**
 * Subscribes at once and hands the subscriptions to the caller, who must dispose of them. Pending
 * and finished updates are logged as errors, like crashes.
 */
function logPackageEvents({ packages }: OverlayPlatform): Disposable[] {
  return [
    packages.on('ready', (name, version) => logger.info(`overwolf package is ready: ${name} ${version}`)),
    packages.on('updated', (name, version) =>
      logger.error(`Overwolf Package Manager ${name} updated to version ${version}`),
    ),
    packages.on('package-update-pending', (details) =>
      logger.error('Overwolf Package Manager update pending', details),
    ),
    packages.on('crashed', (canRecover) => logger.error('package crashed', { canRecover })),
    packages.on('failed-to-initialize', (name) => logger.error('Overwolf Package Manager error!', name)),
  ];
}
