/*
 * Joins the game register, the overlay stack and three packages into one overlay platform. All
 * parts are built in the constructor and share the same `games`, but the getters give a package
 * out only once `makeReady` has marked it as loaded. Listeners learn of this through the `ready`
 * event, including those that subscribe after it was sent.
 */
import { createHash } from 'node:crypto';
import { join } from 'node:path';
import { Emitter, type Listener } from '@corvantile/framework/emitter';
import type { Timers } from '@corvantile/framework/time/waits';
import type { Runtime } from '../runtime/runtime.types';
import type {
  AdPrivacyWindowOptions,
  EmailHashes,
  OverlayPlatform,
  PackageEvents,
  PackageName,
} from './overlay-platform.types';
import { LocalGameEventsProvider } from './packages/local-game-events-provider';
import { LocalOverlayPackage } from './packages/local-overlay-package';
import { LocalUtilityPackage } from './packages/local-utility-package';
import { RunningGames } from './packages/running-games';
import type { Presenter } from './presenter.types';
import { OverlayStack } from './rules/overlay-stack';

const PACKAGE_VERSION = '1.0.0';

class PackageManager extends Emitter<PackageEvents> {
  readonly loaded = new Set<PackageName>();

  /** The app expects packages to load after its services exist. These load at once, so a late listener is told afterwards. */
  override on<Name extends keyof PackageEvents>(
    name: Name,
    listener: Listener<PackageEvents[Name]>,
  ): Disposable {
    // Holds this one listener, so that the repeated `ready` does not reach the others, which have
    // heard it already. A listener for another event hears nothing from it.
    const missed = new Emitter<PackageEvents>();
    missed.on(name, listener);
    const subscription = super.on(name, listener);
    // The microtask runs after `on` has returned, so the caller already has its subscription when
    // the listener is called.
    for (const loaded of this.loaded) queueMicrotask(() => missed.emit('ready', loaded, PACKAGE_VERSION));
    return {
      [Symbol.dispose]() {
        // Without this, a listener disposed of right after subscribing would still get the queued
        // `ready`.
        missed.removeAllListeners();
        subscription[Symbol.dispose]();
      },
    };
  }
}

/**
 * The overlay platform, made of our own rules: a `GameSource` writes into `games`, and the presenter shows the
 * overlays. No package is ready before `makeReady`.
 */
export class LocalOverlayPlatform implements OverlayPlatform {
  readonly packages = new PackageManager();
  readonly games = new RunningGames();
  readonly logsFolder: string;
  emailHashes: EmailHashes | undefined;
  protected readonly stack: OverlayStack;
  /**
   * Built once and kept for good: `makeReady` restarts a package in place, so references to it
   * stay valid.
   */
  protected readonly parts: {
    overlay: LocalOverlayPackage;
    gep: LocalGameEventsProvider;
    utility: LocalUtilityPackage;
  };

  constructor(runtime: Runtime, openPresenter: () => Presenter, clock: Timers) {
    // Comes first because the overlay package below is built on it.
    this.stack = new OverlayStack(runtime, openPresenter, clock);
    this.parts = {
      gep: new LocalGameEventsProvider(this.games),
      overlay: new LocalOverlayPackage(runtime.displays, this.games, this.stack),
      utility: new LocalUtilityPackage(this.games),
    };
    // The stack's failure reaches the app as an `error` event of the overlay package, with the
    // reason as its last argument.
    this.stack.on('presenter-died', (reason) =>
      this.parts.overlay.emit('error', 'the presenter died', reason),
    );
    this.logsFolder = join(runtime.app.paths.userData, 'packages', 'logs');
  }

  /**
   * Undefined until the package is loaded, although the object behind it already exists. The two
   * getters below work alike.
   */
  get overlay(): LocalOverlayPackage | undefined {
    return this.packages.loaded.has('overlay') ? this.parts.overlay : undefined;
  }

  get gep(): LocalGameEventsProvider | undefined {
    return this.packages.loaded.has('gep') ? this.parts.gep : undefined;
  }

  get utility(): LocalUtilityPackage | undefined {
    return this.packages.loaded.has('utility') ? this.parts.utility : undefined;
  }

  /** Loads the named packages, by default all; one that was ready already starts anew. */
  makeReady(names: PackageName[] = ['gep', 'overlay', 'utility']): this {
    // The order matters: a package restarts before anyone hears of it, and it counts as loaded
    // before `ready` goes out, so a listener that reads `overlay`, `gep` or `utility` at once
    // finds it there. Packages load in the order of `names`.
    for (const name of names) {
      this.parts[name].restart();
      this.packages.loaded.add(name);
      this.packages.emit('ready', name, PACKAGE_VERSION);
    }
    return this;
  }

  generateUserEmailHashes(email: string): EmailHashes {
    // Outer spaces and capitals are removed first, so different spellings of the same address give
    // equal hashes.
    const hash = (algorithm: string) =>
      createHash(algorithm).update(email.trim().toLowerCase()).digest('hex');
    return { sha1: hash('sha1'), sha256: hash('sha256'), md5: hash('md5') };
  }

  setUserEmailHashes(hashes: EmailHashes): void {
    // Only stored, in a public field where other code can read it; a later call replaces the
    // earlier hashes.
    this.emailHashes = hashes;
  }

  /** This platform shows no advertising, so there is nothing to consent to. */
  async isCmpRequired(): Promise<boolean> {
    return false;
  }

  async openAdPrivacySettingsWindow(_options: AdPrivacyWindowOptions): Promise<void> {
    // Since the method is async, the caller gets a rejected promise and not a synchronous throw.
    throw new Error('the ad privacy window is unsupported');
  }
}
