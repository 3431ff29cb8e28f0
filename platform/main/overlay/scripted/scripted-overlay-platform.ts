/*
 * Lets a script take the place of real games and of the person who plays them. Calls on `script`
 * either change the list of games, whose events the base class and the screen follow, or go to the
 * player, which acts on the overlay stack through the screen. Results come back as the outcome of
 * an action, as a summary of the state, or as versioned screen contents that a watcher asks for
 * again and again with the last version it saw.
 */
import { setTimeout as delay } from 'node:timers/promises';
import type { GepGameEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type {
  GameScript,
  OverlayState,
  ScreenState,
  ScriptedGame,
} from '@corvantile/corv-shared/desktop/types/game-script';
import { dispose } from '@corvantile/framework/disposable';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import { SystemClock } from '../../clock/system-clock';
import type { Runtime } from '../../runtime/runtime.types';
import { LocalOverlayPlatform } from '../local-overlay-platform';
import { ScriptedPlayer } from './scripted-player';
import { ScriptedScreen } from './scripted-screen';

/** Above every real process id, so that nobody who looks for the game's process finds a stranger's. */
const FIRST_PID = 5_000_000;
/**
 * An answer comes by then in any case, so that a watcher can tell an app that hangs from a picture that stands still.
 */
const LONGEST_WATCH_MS = 500;

/** The overlay platform without a real game: a script plays games and their player. */
export class ScriptedOverlayPlatform extends LocalOverlayPlatform {
  /** The packages, ready or not. Tests raise rarer events with their `emit`. */
  readonly scripted = this.parts;
  readonly screen: ScriptedScreen;
  readonly script: GameScript;
  requiresConsent = false;
  readonly #clock: Timers;
  #nextPid = FIRST_PID;

  constructor(runtime: Runtime, clock: Timers = new SystemClock()) {
    // `this` does not exist before `super`, so the screen is made as a local that the callback can
    // hold.
    const screen = new ScriptedScreen();
    super(runtime, () => screen.open(), clock);
    this.screen = screen;
    this.#clock = clock;
    this.script = this.#createScript(new ScriptedPlayer(this.stack, screen, clock));
    // The answer to a watcher contains the game's bounds, so the screen has to hear of a moved or
    // ended game even when no overlay draws.
    for (const change of ['window', 'exited'] as const) this.games.on(change, () => screen.touch());
  }

  override async isCmpRequired(): Promise<boolean> {
    return this.requiresConsent;
  }

  #createScript(player: ScriptedPlayer): GameScript {
    const { games } = this;
    return {
      launchGame: (game) => this.#launch(game),
      // The window has to be set first, because passing the focus on reads it from the list.
      setGameWindow: (classId, window) => {
        games.setWindow(classId, { focused: true, ...window });
        this.#passFocusTo(classId);
      },
      exitGame: (classId) => games.exit(classId),
      sendInfo: (update) => games.sendInfo(update),
      sendEvent: (event) => games.sendEvent(event),
      sendEvents: (events, perSecond) => this.#sendEvents(events, perSecond),
      keyDown: (key) => player.keyDown(key),
      keyUp: (key) => player.keyUp(key),
      mouse: async (action) => {
        const game = this.parts.overlay.activeGame?.window?.bounds;
        if (!game) throw new Error('no game has a window');
        // Scripts count from the game's corner and the player from the screen's: with the game at
        // 100, 50 an action at 10, 10 arrives as 110, 60.
        return player.mouse({ ...action, x: game.x + action.x, y: game.y + action.y });
      },
      inspect: () => this.#inspect(),
      // The version is read after the pages have caught up, so it covers what they drew until
      // then.
      catchUp: () => player.catchUp().then(() => this.screen.version),
      watchScreen: (since) => this.#watchScreen(since),
    };
  }

  /**
   * The process id, command line and elevation are defaults that the script's own facts override.
   * A game without a window stays without one and takes no focus from others.
   */
  #launch({ window, ...facts }: ScriptedGame): void {
    const path = facts.path ?? `C:\\Games\\${facts.name}\\${facts.name}.exe`;
    this.games.launch({
      pid: this.#nextPid++,
      commandLine: `"${path}"`,
      isElevated: false,
      ...facts,
      path,
      window: window && { focused: true, ...window },
    });
    this.#passFocusTo(facts.classId);
  }

  /** As on a real computer one game at a time has the focus, and the one that loses it tells so last. */
  #passFocusTo(classId: number): void {
    // A game that is unknown, has no window or is not focused leaves the focus of the others as it
    // is.
    if (!this.games.find(classId)?.window?.focused) return;
    for (const { classId: other, window } of this.games.all())
      if (other !== classId && window?.focused) this.games.setWindow(other, { ...window, focused: false });
  }

  async #sendEvents(events: GepGameEvent[], perSecond: number): Promise<void> {
    const startedAt = performance.now();
    for (const [index, event] of events.entries()) {
      // Due times count from the start and not from the previous event, so delays do not add up.
      // At 50 per second event 10 is due after 200 ms, and if 230 ms have passed it goes out at
      // once.
      const wait = startedAt + (index * 1000) / perSecond - performance.now();
      if (wait > 0) await delay(Math.ceil(wait));
      this.games.sendEvent(event);
    }
  }

  #inspect(): OverlayState {
    return {
      games: this.games.all().map(({ classId }) => classId),
      hotkeys: this.stack.hotkeys.registered.map(({ name }) => name),
      windows: this.stack.all().map((overlay) => ({
        name: overlay.name,
        isVisible: overlay.window.isVisible(),
        isOnScreen: overlay.isOnScreen,
        passthrough: overlay.overlayOptions.passthrough,
        bounds: overlay.getBounds(),
      })),
    };
  }

  async #watchScreen(since: number): Promise<ScreenState> {
    const { screen } = this;
    // A watcher that is behind gets its answer without waiting. There is no `await` between this
    // check and the subscription, so no change can slip in between.
    if (screen.version === since) {
      let watch: Disposable | undefined;
      const change = new Promise<void>((resolve) => (watch = screen.on('changed', resolve)));
      // Running out of time is an ordinary result here: the error is dropped and the answer
      // carries the unchanged version.
      await withTimeLimit(this.#clock, LONGEST_WATCH_MS, change).catch(() => {});
      // Needed on both ways out, or each quiet watch would leave a listener on the screen.
      dispose(watch);
    }
    // Read after the wait, since the active game may have moved, ended or changed in the meantime.
    const { classId, name, window } = this.parts.overlay.activeGame ?? {};
    if (!classId || !name || !window) return { version: screen.version, layers: [] };
    const layers = screen.layers(window.bounds, since);
    return { version: screen.version, game: { classId, name, bounds: window.bounds }, layers };
  }
}
