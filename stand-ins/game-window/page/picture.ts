/*
 * Shows the game's scene on one canvas and stacks a canvas for each overlay above it. `showScene`
 * sets the size in game pixels, and `#fit` scales the whole element to the browser's window, so
 * everything inside can be placed in game pixels. `pointOf` goes the opposite way, from the
 * browser's mouse position back to the game's, and `ping` takes such a point.
 */
import type { ScreenLayer } from '@corvantile/corv-shared/desktop/types/game-script';
import type { Point, Size } from '@corvantile/framework/geometry';
import { Layer } from './layer';

/** The scene and the overlays over it, in the game's own pixels. A window of another size shows it scaled. */
export class Picture {
  readonly element = document.querySelector<HTMLElement>('#game')!;
  readonly #scene = document.querySelector<HTMLCanvasElement>('#scene')!;
  readonly #layerStack = document.querySelector('#layers')!;
  readonly #layers = new Map<number, Layer>();
  /**
   * The scene and size last painted in full. It is set only at the end of `showScene`, so a failed
   * load is tried again at the next call.
   */
  #painted = '';
  #ground: { address: string; canvas: HTMLCanvasElement } | undefined;

  constructor() {
    addEventListener('resize', () => this.#fit());
  }

  /** The ground is kept as pixels, since its filters take a second each time that they are drawn. */
  async showScene(scene: string, { width, height }: Size): Promise<void> {
    const wanted = `${scene} ${width} ${height}`;
    if (this.#painted === wanted) return;
    const [address = '', ...above] = scene.split(' ');
    // Only a new first address loads the ground again. A HUD that changes each second reuses these
    // pixels.
    if (this.#ground?.address !== address) this.#ground = { address, canvas: pixelsOf(await load(address)) };
    const ground = this.#ground.canvas;
    // All pictures are loaded before the canvas is touched, since setting its size clears it.
    // Until then the old scene stays in view.
    const pictures = [ground, ...(await Promise.all(above.map(load)))];
    const canvas = Object.assign(this.#scene, { width, height }).getContext('2d')!;
    canvas.fillStyle = '#0d1a1f';
    canvas.fillRect(0, 0, width, height);
    // LoL's pictures have the window's shape. TFT keeps its shop in the middle and in shape, as the real one does.
    for (const picture of pictures) {
      // Fits the height and centres the rest: in a 2560 by 1080 window a 1920 by 1080 picture is
      // 1920 wide and starts at 320.
      const shown = Math.min(width, (height * picture.width) / picture.height);
      canvas.drawImage(picture, (width - shown) / 2, 0, shown, height);
    }
    Object.assign(this.element.style, { width: `${width}px`, height: `${height}px` });
    this.#painted = wanted;
    this.#fit();
  }

  /** A new layer is always the highest. */
  async showLayers(layers: ScreenLayer[]): Promise<void> {
    for (const [id, { canvas }] of this.#layers) {
      if (layers.some((kept) => kept.id === id)) continue;
      canvas.remove();
      this.#layers.delete(id);
    }
    for (const { id, bounds, isVisible, png } of layers) {
      const layer = this.#layers.get(id) ?? new Layer();
      this.#layers.set(id, layer);
      // Without `png` the layer keeps its pixels, and only its place and visibility are renewed. A
      // new layer is drawn before it is appended, so it never appears blank.
      if (png) await layer.draw(png);
      const { canvas } = layer;
      Object.assign(canvas.style, { left: `${bounds.x}px`, top: `${bounds.y}px` });
      canvas.hidden = !isVisible;
      // Appending a connected canvas again would move it above the others.
      if (!canvas.isConnected) this.#layerStack.append(canvas);
    }
  }

  pointOf({ clientX, clientY }: MouseEvent): Point {
    const { x, y, width } = this.element.getBoundingClientRect();
    // The rectangle is measured after scaling. If 1920 game pixels are shown 960 wide, the scale
    // is 0.5, and a click 480 from the left edge is at 960 in the game.
    const scale = width / this.#scene.width;
    return { x: Math.round((clientX - x) / scale), y: Math.round((clientY - y) / scale) };
  }

  ping({ x, y }: Point): void {
    const ring = Object.assign(document.createElement('div'), { className: 'ping' });
    Object.assign(ring.style, { left: `${x}px`, top: `${y}px` });
    ring.onanimationend = () => ring.remove();
    this.#scene.after(ring);
  }

  #fit(): void {
    this.element.style.scale = String(
      Math.min(innerWidth / this.#scene.width, innerHeight / this.#scene.height),
    );
  }
}

async function load(address: string): Promise<HTMLImageElement> {
  const image = Object.assign(new Image(), { src: `/scenes/${address}` });
  await image.decode();
  return image;
}

function pixelsOf(image: HTMLImageElement): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), {
    width: image.width,
    height: image.height,
  });
  canvas.getContext('2d')!.drawImage(image, 0, 0);
  return canvas;
}
