import type { Point } from '@corvantile/framework/geometry';
import type { PointerButton, PointerReport, Surface } from '../presenter.types';
import type { PlacedOverlay } from './placed-overlay';

/** What one overlay's page has said of the pointer. It is asked one question at a time. */
interface Hover {
  isOnContent: boolean;
  /** The point of the last question; undefined when that was about a pointer outside. */
  asked?: Point;
  isOutdated: boolean;
  asking?: Promise<void>;
}

/**
 * Decides who gets the pointer. A click cannot be handed on once it is taken, since the game is never sent any
 * input. So the pages are asked beforehand, at each move, and an overlay captures only while its page says yes.
 */
export class PointerRouter {
  readonly #hovers = new WeakMap<PlacedOverlay, Hover>();
  readonly #overlays: () => PlacedOverlay[];
  readonly #onChange: () => void;
  #position: Point | undefined;
  #press: { overlay: PlacedOverlay; button: PointerButton } | undefined;
  /** The button that the page takes for released already, since a move without it was told before its release. */
  #released: PointerButton | undefined;
  /** A drag that began in the game must also end there, across whatever widget. */
  #isHeldByGame = false;
  #delivery: Promise<void> | undefined;

  /** `overlays` gives the lowest first. `onChange` is expected to call `review`. */
  constructor(overlays: () => PlacedOverlay[], onChange: () => void) {
    this.#overlays = overlays;
    this.#onChange = onChange;
  }

  /** On the screen; unknown while no presenter reports it. */
  get position(): Point | undefined {
    return this.#position;
  }

  roleOf(overlay: PlacedOverlay): Surface['pointer'] {
    if (this.#press?.overlay === overlay) return 'captured';
    const mode = overlay.overlayOptions.passthrough;
    if (mode === 'passThrough') return 'ignored';
    const isFree = !this.#press && !this.#isHeldByGame;
    return mode === 'noPassThrough' && isFree && this.#hoverOf(overlay).isOnContent ? 'captured' : 'watched';
  }

  /** The overlays whose pages see the pointer, from the top down to the first that captures it. */
  underPointer(): PlacedOverlay[] {
    if (this.#press) return [this.#press.overlay];
    const position = this.#position;
    const under = this.#overlays()
      .filter((overlay) => position && overlay.covers(position) && this.roleOf(overlay) !== 'ignored')
      .reverse();
    const captor = under.findIndex((overlay) => this.roleOf(overlay) === 'captured');
    return captor < 0 ? under : under.slice(0, captor + 1);
  }

  take(report: PointerReport): void {
    this.#position = { x: report.x, y: report.y };
    if (report.type === 'move') this.#move(report, report.isButtonHeld);
    else {
      const overlay = this.#overlays().find(({ id }) => id === report.surfaceId);
      if (overlay) this.#use(overlay, report);
    }
    this.#onChange();
  }

  /** Call it when the overlay's page has drawn anew, maybe under a pointer that rests. */
  doubt(overlay: PlacedOverlay): void {
    this.#hoverOf(overlay).isOutdated = true;
    this.review();
  }

  /** Brings every page up to date with the pointer and with the overlays' places and modes. */
  review(): void {
    if (this.#press && !this.#press.overlay.isOnScreen) this.#endPress();
    if (this.#press) return;
    const under = this.underPointer();
    for (const overlay of this.#overlays())
      this.#ask(overlay, under.includes(overlay) ? overlay.toOwnPoint(this.#position!) : undefined);
  }

  /** For when no release and no further move will be heard of. */
  forget(): void {
    this.#endPress();
    this.#position = undefined;
    this.#isHeldByGame = false;
  }

  /** Settles when the pages have answered and have got all input so far. */
  async settled(): Promise<void> {
    await this.#delivery;
    // Twice, since the second question waits for the answer to the first.
    for (let round = 0; round < 2; round++)
      await Promise.all(this.#overlays().flatMap((overlay) => this.#hoverOf(overlay).asking ?? []));
  }

  #move(to: Point, isButtonHeld: boolean): void {
    if (!isButtonHeld) this.#endPress();
    this.#isHeldByGame = isButtonHeld && !this.#press;
    if (!this.#press) return;
    const { overlay, button } = this.#press;
    void overlay.window.view.input({ type: 'drag', button, ...overlay.toOwnPoint(to) });
  }

  #use(overlay: PlacedOverlay, report: Exclude<PointerReport, { type: 'move' }>): void {
    this.#isHeldByGame = false;
    const isKnownRelease = report.type === 'up' && report.button === this.#released;
    if (report.type !== 'wheel') this.#released = undefined;
    if (isKnownRelease) return;
    if (report.type === 'down') this.#press ??= { overlay, button: report.button };
    else if (report.type === 'up' && report.button === this.#press?.button) this.#press = undefined;
    this.#delivery = overlay.window.view.input({ ...report, ...overlay.toOwnPoint(report) });
  }

  #endPress(): void {
    if (!this.#press || !this.#position) return;
    const { overlay, button } = this.#press;
    this.#use(overlay, { type: 'up', surfaceId: overlay.id, button, ...this.#position });
    this.#released = button;
  }

  #ask(overlay: PlacedOverlay, point: Point | undefined): void {
    const hover = this.#hoverOf(overlay);
    if (!point) Object.assign(hover, { isOnContent: false, isOutdated: true });
    const isSamePoint = point?.x === hover.asked?.x && point?.y === hover.asked?.y;
    if (hover.asking || (isSamePoint && !(point && hover.isOutdated))) return;
    hover.asked = point;
    hover.isOutdated = false;
    hover.asking = overlay.window.view.hover(point).then((isOnContent) => {
      hover.isOnContent = isOnContent;
      hover.asking = undefined;
      this.#onChange();
    });
  }

  #hoverOf(overlay: PlacedOverlay): Hover {
    const hover = this.#hovers.get(overlay) ?? { isOnContent: false, isOutdated: false };
    this.#hovers.set(overlay, hover);
    return hover;
  }
}
