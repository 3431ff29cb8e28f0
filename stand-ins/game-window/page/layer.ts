/** One overlay's frames on a canvas. Most of a frame is as in the one before, so only the changed rows are drawn. */
export class Layer {
  readonly canvas = document.createElement('canvas');
  #shown = new Uint32Array();
  #spare = new Uint32Array();

  async draw(png: string): Promise<void> {
    const decoder = new ImageDecoder({ type: 'image/png', data: Uint8Array.fromBase64(png) });
    const { image } = await decoder.decode();
    const { codedWidth: width, codedHeight: height } = image;
    const isResized = this.canvas.width !== width || this.#shown.length !== width * height;
    const pixels = this.#spare.length === width * height ? this.#spare : new Uint32Array(width * height);
    // In the decoder's own format: a conversion would multiply by alpha, and lose the faint parts.
    await image.copyTo(pixels);
    const isBlueFirst = image.format?.startsWith('BGR') ?? false;
    image.close();
    decoder.close();

    if (isResized) Object.assign(this.canvas, { width, height });
    const [top, bottom] = isResized ? [0, height] : changedRows(pixels, this.#shown, width);
    [this.#shown, this.#spare] = [pixels, this.#shown];
    if (top >= bottom) return;
    const rows = toImageData(pixels.subarray(top * width, bottom * width), width, isBlueFirst);
    this.canvas.getContext('2d')!.putImageData(rows, 0, top);
  }
}

/** The first, and the one after the last. */
function changedRows(now: Uint32Array, before: Uint32Array, width: number): [number, number] {
  let [first, last] = [0, now.length - 1];
  while (first <= last && now[first] === before[first]) first++;
  while (last > first && now[last] === before[last]) last--;
  return [Math.floor(first / width), Math.floor(last / width) + 1];
}

/** A frame's colours are multiplied by its alpha already. Drawn as they are, what is translucent would be too dark. */
function toImageData(pixels: Uint32Array, width: number, isBlueFirst: boolean): ImageData {
  const bytes = new Uint8Array(pixels.buffer, pixels.byteOffset, pixels.byteLength);
  const image = new ImageData(width, pixels.length / width);
  const { data } = image;
  const [red, blue] = isBlueFirst ? [2, 0] : [0, 2];
  for (let at = 0; at < bytes.length; at += 4) {
    const alpha = bytes[at + 3]!;
    if (alpha === 0) continue;
    data[at] = (bytes[at + red]! * 255) / alpha;
    data[at + 1] = (bytes[at + 1]! * 255) / alpha;
    data[at + 2] = (bytes[at + blue]! * 255) / alpha;
    data[at + 3] = alpha;
  }
  return image;
}
