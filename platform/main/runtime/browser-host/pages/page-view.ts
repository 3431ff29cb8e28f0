import type { Size } from '@corvantile/framework/geometry';
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../devtools/session';

export interface ViewFacts {
  zoomFactor: number;
  /** The scale of the display that holds the window. */
  scaleFactor: number;
  /** The size to lay out for while the browser's window is put away at another. */
  size: Size | undefined;
  background: string | undefined;
  /** Whether `size` is also that of the page's picture, whatever its window's is. */
  isOffscreen?: boolean;
}

/** How the browser draws a page. It has no command for zoom, but can emulate a screen to the same effect. */
export class PageView {
  #facts: ViewFacts = { zoomFactor: 1, scaleFactor: 1, size: undefined, background: undefined };
  #session: Session | undefined;
  #sentMetrics: string | undefined;

  get zoomFactor(): number {
    return this.#facts.zoomFactor;
  }

  follow(session: Session): void {
    this.#session = session;
    this.redraw();
  }

  /** Tells the browser everything again. */
  redraw(): void {
    this.#sentMetrics = undefined;
    this.update(this.#facts);
  }

  update(facts: Partial<ViewFacts>): void {
    this.#facts = { ...this.#facts, ...facts };
    const color = parseColor(facts.background);
    if (color) this.#session?.post('Emulation.setDefaultBackgroundColorOverride', { color });

    const metrics = this.#metrics();
    const picture = this.#facts.isOffscreen ? this.#facts.size : undefined;
    const text = metrics && JSON.stringify([metrics, picture?.width, picture?.height]);
    if (!this.#session || text === this.#sentMetrics) return;
    this.#sentMetrics = text;
    if (metrics) this.#session.post('Emulation.setDeviceMetricsOverride', metrics);
    else this.#session.post('Emulation.clearDeviceMetricsOverride');
    if (picture) this.#session.post('Emulation.setVisibleSize', picture);
  }

  #metrics(): Protocol.Emulation.SetDeviceMetricsOverrideRequest | undefined {
    const { size, scaleFactor, zoomFactor: scale } = this.#facts;
    if (scale === 1 && !size) return undefined;
    // A size of 0 follows the window.
    return {
      width: Math.round((size?.width ?? 0) / scale),
      height: Math.round((size?.height ?? 0) / scale),
      deviceScaleFactor: scale * scaleFactor,
      scale,
      mobile: false,
      dontSetVisibleSize: true,
    };
  }
}

/** `#RRGGBB`, or `#AARRGGBB` with the alpha first. */
function parseColor(color = ''): Protocol.DOM.RGBA | undefined {
  if (!/^#([\da-f]{2}){3,4}$/i.test(color)) return undefined;
  const [a = 0, r = 0, g = 0, b = 0] = Buffer.from(color.slice(1).padStart(8, 'f'), 'hex');
  return { r, g, b, a: a / 255 };
}
