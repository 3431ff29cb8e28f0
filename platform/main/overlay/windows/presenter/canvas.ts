import type { Point, Rect, Size } from '@corvantile/framework/geometry';
import { listMonitors } from '../../../system/native/monitors';
import { type Handle, loadKoffi } from '../../../system/native/win32';
import { FrameDecoder, type Png } from '../../png';
import { presenterCalls } from './presenter-calls';

const BITMAPINFOHEADER_SIZE = 40;
const UPDATELAYEREDWINDOWINFO_SIZE = 80;
const ULW_ALPHA = 2;
/** BLENDFUNCTION: over what lies below, at full strength, by each pixel's own alpha. */
const BLEND = Uint8Array.of(0, 0, 255, 1);

/**
 * A window that fills a monitor is taken for a full-screen program and ranked among those, which under Wine puts it
 * behind the game. Without its last row it is an ordinary topmost window.
 */
function windowSizeFor({ width, height }: Size): Size {
  const fillsMonitor = listMonitors().some(
    ({ rcMonitor: { left, top, right, bottom } }) => width >= right - left && height === bottom - top,
  );
  return { width, height: fillsMonitor ? height - 1 : height };
}

/** The bitmap behind one layered window, for frames of one size. It gives the window its size. */
export class Canvas {
  readonly #calls = presenterCalls();
  readonly #window: Handle;
  readonly #size: Size;
  readonly #windowSize: Size;
  readonly #bitmap: Handle;
  readonly #context: Handle;
  readonly #pixels: Uint32Array;
  readonly #decoder = new FrameDecoder();
  /** Windows refuses while the desktop is locked or changing its mode, and has missed that frame's changes. */
  #isBehind = false;

  constructor(window: Handle, { width, height }: Size) {
    const header = Buffer.alloc(BITMAPINFOHEADER_SIZE);
    header.writeUInt32LE(BITMAPINFOHEADER_SIZE, 0);
    header.writeInt32LE(width, 4);
    // Negative: the first row is the top one.
    header.writeInt32LE(-height, 8);
    header.writeUInt16LE(1, 12);
    header.writeUInt16LE(32, 14);
    const pixels: [unknown] = [null];
    this.#bitmap = this.#calls.CreateDIBSection(0, header, 0, pixels, 0, 0);
    if (this.#bitmap === 0) throw new Error('CreateDIBSection failed');
    this.#context = this.#calls.CreateCompatibleDC(0);
    this.#calls.SelectObject(this.#context, this.#bitmap);
    this.#pixels = new Uint32Array(loadKoffi().view(pixels[0], width * height * 4));
    this.#window = window;
    this.#size = { width, height };
    this.#windowSize = windowSizeFor(this.#size);
  }

  get #whole(): Rect {
    return { x: 0, y: 0, ...this.#size };
  }

  fits({ width, height }: Size): boolean {
    return width === this.#size.width && height === this.#size.height;
  }

  isDrawnAt({ x, y }: Point): boolean {
    const { width } = this.#size;
    return x >= 0 && x < width && (this.#pixels[y * width + x] ?? 0) !== 0;
  }

  /** All pixels are as the first, which shows nothing. Comparing them in one piece takes a fraction of a millisecond. */
  isBlank(): boolean {
    const bytes = Buffer.from(this.#pixels.buffer);
    return this.#pixels[0] === 0 && bytes.subarray(4).equals(bytes.subarray(0, -4));
  }

  /** In portions; the last one shows the picture. */
  *draw(frame: Png): Generator<void, void> {
    const changed = yield* this.#decoder.decodeInPortions(frame, (y, row, from, to) =>
      toBgra(row, frame.channels, this.#pixels.subarray(y * frame.width), from, to),
    );
    if (changed) this.#present(changed);
  }

  /** Shows what Windows has refused. A page that stands still sends no further frame to do it. */
  catchUp(): void {
    if (this.#isBehind) this.#present(this.#whole);
  }

  /** The pixels are the bitmap's own memory: nothing may be drawn after this. */
  free(): void {
    this.#calls.DeleteDC(this.#context);
    this.#calls.DeleteObject(this.#bitmap);
  }

  #present(changed: Rect): void {
    const dirty = this.#isBehind ? this.#whole : changed;
    const { width, height } = this.#windowSize;
    if (dirty.y >= height) return;
    this.#isBehind = !this.#calls.UpdateLayeredWindowIndirect(this.#window, {
      cbSize: UPDATELAYEREDWINDOWINFO_SIZE,
      hdcDst: 0,
      pptDst: null,
      psize: Int32Array.of(width, height),
      hdcSrc: this.#context,
      pptSrc: Int32Array.of(0, 0),
      crKey: 0,
      pblend: BLEND,
      dwFlags: ULW_ALPHA,
      prcDirty: Int32Array.of(
        dirty.x,
        dirty.y,
        dirty.x + dirty.width,
        Math.min(dirty.y + dirty.height, height),
      ),
    });
  }
}

/**
 * Frames come premultiplied, which is how a layered window wants them. But the browser rounds faint colours up beyond
 * their alpha, and over a bright game the blend of those would overflow.
 */
function toBgra(row: Buffer, channels: number, output: Uint32Array, from: number, to: number): void {
  for (let x = from, at = from * channels; x < to; x++, at += channels) {
    const alpha = channels === 4 ? row[at + 3]! : 255;
    const red = Math.min(row[at]!, alpha);
    const green = Math.min(row[at + 1]!, alpha);
    output[x] = (alpha << 24) | (red << 16) | (green << 8) | Math.min(row[at + 2]!, alpha);
  }
}
