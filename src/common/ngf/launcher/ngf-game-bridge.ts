/*
 * Answers the calls that a game's pages make to the desktop app, on top of the general bridge that
 * it extends. It adds what depends on the one game: the start data of a window, taken from the
 * auth service and the state storage, and the overlay document named by the manifest. The storage
 * is shared with the game's feature controllers, so a path that one of them sets reaches the main
 * page when it initializes.
 */
import { DesktopWindowTypeElectron as WindowType } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import type { NGFBridge } from '@corvantile/corv-shared/desktop/bridge/ngf-bridge';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { Registry } from '../../core/registry/registry';
import { CommonServiceKey } from '../../service-keys';
import type { AuthService } from '../../services/auth-service/auth-service.types';
import { DesktopBridgeServiceImpl } from '../../services/desktop-bridge-service/desktop-bridge-service.impl';
import type { NGFStateStorage } from '../ngf-state-storage';
import { overlayDocumentSlug } from './overlay-document-slug';

const logger = getLogger(LoggingCategory.NGFGameBridge);

/** The desktop bridge as the main and overlay pages of one manifest-driven game get it. */
export class NGFGameBridge extends DesktopBridgeServiceImpl implements NGFBridge {
  readonly #auth: AuthService;
  readonly #manifest: GameManifest;
  readonly #storage: NGFStateStorage;

  constructor(registry: Registry, manifest: GameManifest, storage: NGFStateStorage) {
    super(registry);
    this.#auth = registry.resolve(CommonServiceKey.AuthService);
    this.#manifest = manifest;
    this.#storage = storage;
  }

  /**
   * An arrow function, so that it keeps its object when a caller takes it off the bridge.
   */
  override readonly windowInitialize: NGFBridge['windowInitialize'] = async (game, windowType) => {
    // The type comes from a page and is checked at run time; another value rejects the promise
    // before a token is fetched.
    if (!Object.values<unknown>(WindowType).includes(windowType)) {
      throw new Error('OW support only MAIN, LC or OVERLAY window through the IPC');
    }
    logger.info('corv-web initialize - start initialization', { game, windowType });
    const token = await this.#auth.getCurrentAuthCredentials();
    // The path is read after the token has arrived, so one set in the meantime still counts.
    return { token, initialPath: windowType === WindowType.OVERLAY ? null : this.#storage.getInitialPath() };
  };

  readonly getOverlayDocumentSlug = (): string | null => overlayDocumentSlug(this.#manifest);
}
