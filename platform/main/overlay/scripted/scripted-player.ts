import type { InputOutcome, ScriptedMouse } from '@corvantile/corv-shared/desktop/types/game-script';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Point } from '@corvantile/framework/geometry';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import { isChordPressed } from '../rules/hotkeys';
import type { OverlayStack } from '../rules/overlay-stack';
import type { ScriptedScreen } from './scripted-screen';

/**
 * A script acts at once, where a person looks first. It waits this long for the pages, then takes them for hung. On a
 * busy machine they need seconds, and what is done or pictured before that is wrong without a word.
 */
const PATIENCE_MS = 30_000;

/** Mouse and keyboard of a scripted game. They report as a presenter does, and tell who got each action. */
export class ScriptedPlayer {
  readonly #actions = new SerialQueue();
  readonly #swallowedKeys = new Set<number>();
  readonly #stack: OverlayStack;
  readonly #screen: ScriptedScreen;
  readonly #clock: Timers;
  /** While a button is down: who got its press. */
  #press: { surfaceId: number | undefined } | undefined;

  constructor(stack: OverlayStack, screen: ScriptedScreen, clock: Timers) {
    this.#stack = stack;
    this.#screen = screen;
    this.#clock = clock;
  }

  keyDown(key: number): InputOutcome {
    const { hotkeys, swallowedChords, isGameFocused } = this.#stack;
    const held = [...hotkeys.heldKeys, key];
    if (swallowedChords.some((chord) => isChordPressed(chord, key, held))) this.#swallowedKeys.add(key);
    else this.#swallowedKeys.delete(key);
    const reachedGame = isGameFocused && !this.#swallowedKeys.has(key);
    return { reachedGame, receivers: this.#stack.takeKey(key, true) };
  }

  keyUp(key: number): InputOutcome {
    const reachedGame = !this.#swallowedKeys.delete(key) && this.#stack.isGameFocused;
    return { reachedGame, receivers: this.#stack.takeKey(key, false) };
  }

  /** `action` is on the screen here. */
  mouse(action: ScriptedMouse): Promise<InputOutcome> {
    return this.#actions.add(async () => {
      const point = { x: action.x, y: action.y };
      if (this.#stack.all().some((overlay) => overlay.isWanted && !overlay.isOnScreen)) await this.catchUp();
      await this.#moveTo(point);
      if (action.type === 'move') return this.#outcomeOfMove();

      const surfaceId = action.type === 'up' ? this.#press?.surfaceId : await this.#catcherAt(point);
      if (action.type !== 'wheel') this.#press = action.type === 'down' ? { surfaceId } : undefined;
      const overlay = this.#stack.all().find(({ id }) => id === surfaceId);
      if (!overlay) return this.#moveTo(point).then(() => ({ reachedGame: true, receivers: [] }));

      const { type, button = 'left', deltaY = 0 } = action;
      const use = type === 'wheel' ? { type, deltaY } : { type, button };
      this.#screen.emit('pointer', { ...point, ...use, surfaceId: overlay.id });
      await this.#patiently(this.#stack.pointer.settled());
      return { reachedGame: false, receivers: [overlay.name] };
    });
  }

  /** Settles when the screen shows what the pages have done so far. */
  catchUp(): Promise<void> {
    return this.#patiently(Promise.all(this.#stack.all().map(({ window }) => window.view.catchUp())));
  }

  #moveTo(point: Point): Promise<void> {
    this.#screen.emit('pointer', { type: 'move', ...point, isButtonHeld: this.#press !== undefined });
    return this.#patiently(this.#stack.pointer.settled());
  }

  #outcomeOfMove(): InputOutcome {
    const { pointer } = this.#stack;
    const under = pointer.underPointer();
    return {
      reachedGame: !under.some((overlay) => pointer.roleOf(overlay) === 'captured'),
      receivers: under.map(({ name }) => name),
    };
  }

  async #catcherAt(point: Point): Promise<number | undefined> {
    const { pointer } = this.#stack;
    // A script may click what a page has made a moment ago, and has not drawn yet.
    if (pointer.underPointer().some(({ overlayOptions }) => overlayOptions.passthrough === 'noPassThrough')) {
      await this.catchUp();
      await this.#patiently(pointer.settled());
    }
    return this.#screen.catcherAt(point);
  }

  async #patiently(work: Promise<unknown>): Promise<void> {
    await withTimeLimit(this.#clock, PATIENCE_MS, work).catch(() => {});
  }
}
