/*
 * Adds to the scripted window a view whose state a test controls and whose pointer traffic it can
 * read back. Nothing is drawn: waiting for a frame settles at once, and input is merely recorded.
 * Showing or hiding the window is announced through the view's `changed` event.
 */
import { Emitter } from '@corvantile/framework/emitter';
import type { Point } from '@corvantile/framework/geometry';
import type { OffscreenEvents, OffscreenView, OffscreenWindow, PointerInput } from '../offscreen.types';
import { ScriptedWindow } from './scripted-window';

/** It makes no frames unless a test emits them. */
class ScriptedOffscreenView extends Emitter<OffscreenEvents> implements OffscreenView {
  readonly inputs: PointerInput[] = [];
  isAnswering = true;
  isWatched = false;
  /** Where the page last saw the pointer. */
  hovered: Point | undefined;
  /**
   * Replace it to script which points rest on something that takes the pointer.
   */
  takesPointer: (point: Point) => boolean = () => true;

  get isLive(): boolean {
    return this.isWatched && this.isAnswering;
  }

  setAnswering(isAnswering: boolean): void {
    this.isAnswering = isAnswering;
    this.emit('changed');
  }

  setWatched(isWatched: boolean): void {
    this.isWatched = isWatched;
  }

  hurry(): void {}

  async catchUp(): Promise<void> {}

  async hover(point: Point | undefined): Promise<boolean> {
    this.hovered = point;
    // Off the page the answer is false without asking `takesPointer`.
    return point !== undefined && this.takesPointer(point);
  }

  async input(input: PointerInput): Promise<void> {
    this.inputs.push(input);
  }
}

export class ScriptedOffscreenWindow extends ScriptedWindow implements OffscreenWindow {
  readonly view = new ScriptedOffscreenView();

  override showInactive(): void {
    // The window changes first, so listeners of `changed` run after that.
    super.showInactive();
    this.view.emit('changed');
  }

  override hide(): void {
    super.hide();
    this.view.emit('changed');
  }
}
