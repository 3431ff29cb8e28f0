import { createHash } from 'node:crypto';
import { join } from 'node:path';
import type { GameScript, InputOutcome } from '@corvantile/corv-shared/desktop/types/game-script';
import { Emitter, type Listener } from '@corvantile/framework/emitter';
import type { Runtime } from '../../runtime/runtime.types';
import type {
  AdPrivacyWindowOptions,
  EmailHashes,
  OverlayPlatform,
  PackageEvents,
  PackageName,
} from '../overlay-platform.types';
import { RunningGames } from './running-games';
import { ScriptedGameEventsProvider } from './scripted-game-events-provider';
import { ScriptedOverlayPackage } from './scripted-overlay-package';
import { ScriptedUtilityPackage } from './scripted-utility-package';

const PACKAGE_VERSION = '1.0.0';

class ScriptedPackageManager extends Emitter<PackageEvents> {
  readonly loaded = new Set<PackageName>();

  /** The real packages load after the services exist. These load at once, so a late listener is told afterwards. */
  override on<Name extends keyof PackageEvents>(
    name: Name,
    listener: Listener<PackageEvents[Name]>,
  ): Disposable {
    const missed = new Emitter<PackageEvents>();
    const subscriptions = new DisposableStack();
    subscriptions.use(missed.on(name, listener));
    subscriptions.use(super.on(name, listener));
    for (const loaded of this.loaded) queueMicrotask(() => missed.emit('ready', loaded, PACKAGE_VERSION));
    return subscriptions;
  }
}

/**
 * The overlay platform without a game: a script plays games and their player, and overlays are windows of the
 * given runtime. No package is ready before `makeReady`. Tests raise rarer events with `emit` on `scripted`.
 */
export class ScriptedOverlayPlatform implements OverlayPlatform {
  readonly packages = new ScriptedPackageManager();
  readonly scripted: {
    overlay: ScriptedOverlayPackage;
    gep: ScriptedGameEventsProvider;
    utility: ScriptedUtilityPackage;
  };
  readonly script: GameScript;
  readonly logsFolder: string;
  readonly adPrivacyWindows: AdPrivacyWindowOptions[] = [];
  emailHashes: EmailHashes | undefined;
  requiresConsent = false;

  constructor(runtime: Runtime) {
    const games = new RunningGames();
    this.scripted = {
      gep: new ScriptedGameEventsProvider(games),
      overlay: new ScriptedOverlayPackage(runtime, games),
      utility: new ScriptedUtilityPackage(games),
    };
    this.script = createScript(games, this.scripted.overlay);
    this.logsFolder = join(runtime.app.paths.userData, 'packages', 'logs');
  }

  get overlay(): ScriptedOverlayPackage | undefined {
    return this.#ifLoaded('overlay');
  }

  get gep(): ScriptedGameEventsProvider | undefined {
    return this.#ifLoaded('gep');
  }

  get utility(): ScriptedUtilityPackage | undefined {
    return this.#ifLoaded('utility');
  }

  /** Loads the named packages, by default all; one that was ready already starts anew. */
  makeReady(names: PackageName[] = ['gep', 'overlay', 'utility']): this {
    for (const name of names) {
      this.scripted[name].restart();
      this.packages.loaded.add(name);
      this.packages.emit('ready', name, PACKAGE_VERSION);
    }
    return this;
  }

  generateUserEmailHashes(email: string): EmailHashes {
    const hash = (algorithm: string) =>
      createHash(algorithm).update(email.trim().toLowerCase()).digest('hex');
    return { sha1: hash('sha1'), sha256: hash('sha256'), md5: hash('md5') };
  }

  setUserEmailHashes(hashes: EmailHashes): void {
    this.emailHashes = hashes;
  }

  async isCmpRequired(): Promise<boolean> {
    return this.requiresConsent;
  }

  async openAdPrivacySettingsWindow(options: AdPrivacyWindowOptions): Promise<void> {
    this.adPrivacyWindows.push(options);
  }

  #ifLoaded<Name extends PackageName>(name: Name): this['scripted'][Name] | undefined {
    const scripted: this['scripted'] = this.scripted;
    return this.packages.loaded.has(name) ? scripted[name] : undefined;
  }
}

function createScript(games: RunningGames, overlay: ScriptedOverlayPackage): GameScript {
  const lost: InputOutcome = { reachedGame: false, receivers: [] };
  return {
    launchGame: (game) => games.launch(game),
    setGameWindow: (classId, window) => games.setWindow(classId, window),
    exitGame: (classId) => games.exit(classId),
    sendInfo: (update) => games.sendInfo(update),
    sendEvent: (event) => games.sendEvent(event),
    sendEvents: (events, perSecond) => games.sendEvents(events, perSecond),
    keyDown: (key) => (overlay.isGameFocused ? overlay.hotkeys.press(key) : lost),
    keyUp: (key) => (overlay.isGameFocused ? overlay.hotkeys.release(key) : lost),
    mouse: (action) => overlay.mouse(action),
    inspect: () => ({
      games: games.all().map(({ classId }) => classId),
      hotkeys: overlay.hotkeys.registered.map(({ name }) => name),
      windows: overlay.getAllWindows().map((window) => ({
        name: window.name,
        isVisible: window.window.isVisible(),
        passthrough: window.overlayOptions.passthrough,
        bounds: window.getBounds(),
      })),
    }),
  };
}
