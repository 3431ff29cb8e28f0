import type { ScreenLayer } from '@corvantile/corv-shared/desktop/types/game-script';
import type { Point, Size } from '@corvantile/framework/geometry';

/** The scene and the overlays over it, in the game's own pixels. A window of another size shows it scaled. */
export class Picture {
  readonly element = document.querySelector<HTMLElement>('#game')!;
  readonly #scene = document.querySelector<HTMLCanvasElement>('#scene')!;
  readonly #layerStack = document.querySelector('#layers')!;
  #layers = new Map<number, HTMLCanvasElement>();
  #painted = '';

  constructor() {
    addEventListener('resize', () => this.#fit());
  }

  /** Onto a canvas, since the scene's filters take a second each time that they are drawn. */
  async showScene(name: string, { width, height }: Size): Promise<void> {
    const wanted = `${name} ${width} ${height}`;
    if (this.#painted === wanted) return;
    const image = Object.assign(new Image(), { src: `/scenes/${name}` });
    await image.decode();
    Object.assign(this.#scene, { width, height }).getContext('2d')!.drawImage(image, 0, 0, width, height);
    Object.assign(this.element.style, { width: `${width}px`, height: `${height}px` });
    this.#painted = wanted;
    this.#fit();
  }

  async showLayers(layers: ScreenLayer[]): Promise<void> {
    const frames = await Promise.all(layers.map(async ({ png }) => png && decodeFrame(png)));
    const canvases = layers.map(({ id, bounds, isVisible }, index) => {
      const canvas = this.#layers.get(id) ?? document.createElement('canvas');
      const frame = frames[index];
      if (frame)
        Object.assign(canvas, { width: frame.width, height: frame.height })
          .getContext('2d')!
          .putImageData(frame, 0, 0);
      Object.assign(canvas.style, { left: `${bounds.x}px`, top: `${bounds.y}px` });
      canvas.hidden = !isVisible;
      return [id, canvas] as const;
    });
    this.#layers = new Map(canvases);
    this.#layerStack.replaceChildren(...this.#layers.values());
  }

  pointOf({ clientX, clientY }: MouseEvent): Point {
    const { x, y, width } = this.element.getBoundingClientRect();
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

/** A frame's colours are multiplied by its alpha already. Drawn as any other PNG, what is translucent would be too dark. */
async function decodeFrame(png: string): Promise<ImageData> {
  const decoder = new ImageDecoder({ type: 'image/png', data: Uint8Array.fromBase64(png) });
  const { image } = await decoder.decode();
  const frame = new ImageData(image.codedWidth, image.codedHeight);
  const { data } = frame;
  // In the decoder's own format: a conversion would multiply again, and lose the faint parts.
  await image.copyTo(data);
  const isBlueFirst = image.format?.startsWith('BGR');
  image.close();
  decoder.close();
  for (let at = 0; at < data.length; at += 4) {
    const alpha = data[at + 3]!;
    if (alpha === 0) continue;
    const red = data[isBlueFirst ? at + 2 : at]!;
    const blue = data[isBlueFirst ? at : at + 2]!;
    data[at] = (red * 255) / alpha;
    data[at + 1] = (data[at + 1]! * 255) / alpha;
    data[at + 2] = (blue * 255) / alpha;
  }
  return frame;
}
