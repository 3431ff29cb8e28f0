import type { GepGameEvent, GepInfoUpdate } from '@corvantile/corv-shared/desktop/events/game-events';
import type {
  GameScript,
  InputOutcome,
  OverlayState,
  ScreenState,
  ScriptedGame,
  ScriptedGameWindow,
  ScriptedMouse,
} from '@corvantile/corv-shared/desktop/types/game-script';
import type { Remote } from '@corvantile/framework/bridge/remote';
import { dispose } from '@corvantile/framework/disposable';
import type { Point } from '@corvantile/framework/geometry';
import type { Desk } from '../desk/desk';

/** The games on this computer and their player. A game does not need the app: it can start first and outlive it. */
export class ScriptedGames implements Remote<GameScript>, Disposable {
  readonly #running = new Map<number, ScriptedGame>();
  readonly #heldKeys = new Set<number>();
  readonly #appStarts: Disposable;
  readonly #desk: Desk;

  constructor(desk: Desk) {
    this.#desk = desk;
    // Not `Promise.all`: a game launched in this very moment has reached the app already, and is refused.
    this.#appStarts = desk.on('overlay.ready', () =>
      Promise.allSettled(this.#running.values().map((game) => this.#call('launchGame', game))),
    );
  }

  /** As with a real game, the process comes first and its window a moment later. */
  async launchGame({ window, ...game }: ScriptedGame): Promise<void> {
    this.#running.set(game.classId, game);
    if (this.#desk.isConnected) await this.#call('launchGame', game);
    if (window) await this.setGameWindow(game.classId, window);
  }

  async setGameWindow(classId: number, window: ScriptedGameWindow): Promise<void> {
    const game = this.#running.get(classId);
    if (game) this.#running.set(classId, { ...game, window });
    if (this.#desk.isConnected) await this.#call('setGameWindow', classId, window);
  }

  async exitGame(classId: number): Promise<void> {
    this.#running.delete(classId);
    if (this.#desk.isConnected) await this.#call('exitGame', classId);
  }

  /** Fails without an app; one that starts later finds the value in the provider's snapshot. */
  sendInfo(update: GepInfoUpdate): Promise<void> {
    const { gameId, category, key, value } = update;
    const game = this.#running.get(gameId);
    const info = { ...game?.info, [category]: { ...game?.info?.[category], [key]: value } };
    if (game) this.#running.set(gameId, { ...game, info });
    return this.#call('sendInfo', update);
  }

  sendEvent(event: GepGameEvent): Promise<void> {
    return this.#call('sendEvent', event);
  }

  sendEvents(events: GepGameEvent[], perSecond: number): Promise<void> {
    return this.#call('sendEvents', events, perSecond);
  }

  keyDown(keyCode: number): Promise<InputOutcome> {
    this.#heldKeys.add(keyCode);
    return this.#call('keyDown', keyCode);
  }

  keyUp(keyCode: number): Promise<InputOutcome> {
    this.#heldKeys.delete(keyCode);
    return this.#call('keyUp', keyCode);
  }

  isHeld(keyCode: number): boolean {
    return this.#heldKeys.has(keyCode);
  }

  /** Holds the keys down in order and lets go in reverse; tells what became of the last one. */
  async pressKeys(...keyCodes: number[]): Promise<InputOutcome | undefined> {
    let outcome;
    for (const keyCode of keyCodes) outcome = await this.keyDown(keyCode);
    for (const keyCode of keyCodes.toReversed()) await this.keyUp(keyCode);
    return outcome;
  }

  mouse(action: ScriptedMouse): Promise<InputOutcome> {
    return this.#call('mouse', action);
  }

  /** Tells what became of the button's press. */
  async click({ x, y }: Point): Promise<InputOutcome> {
    const outcome = await this.mouse({ type: 'down', x, y });
    await this.mouse({ type: 'up', x, y });
    return outcome;
  }

  inspect(): Promise<OverlayState> {
    return this.#call('inspect');
  }

  catchUp(): Promise<number> {
    return this.#call('catchUp');
  }

  watchScreen(since: number): Promise<ScreenState> {
    return this.#call('watchScreen', since);
  }

  /** The game that shows the overlays, if any has a window. */
  async shownGame(): Promise<ScreenState['game']> {
    // No frame is newer than this version, so none travels.
    return (await this.watchScreen(Number.MAX_SAFE_INTEGER)).game;
  }

  [Symbol.dispose](): void {
    dispose(this.#appStarts);
  }

  #call<Verb extends keyof GameScript>(verb: Verb, ...args: Parameters<GameScript[Verb]>) {
    return this.#desk.call<Awaited<ReturnType<GameScript[Verb]>>>(`overlay.${verb}`, ...args);
  }
}
