// No picture uses a filter, so that drawing one costs a page next to nothing.

/** From light to dark. */
export type Shades = readonly [light: string, mid: string, dark: string, ...further: string[]];

export function svg(width: number, height: number, ...parts: string[]): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${parts.join('')}</svg>`;
}

export const hsl = (hue: number, saturation: number, lightness: number): string =>
  `hsl(${Math.round(hue + 360) % 360} ${saturation}% ${lightness}%)`;

/** Runs from the top left corner to the point given, in parts of the shape's box. */
export const linear = (id: string, colours: readonly string[], x2 = 0.35, y2 = 1): string =>
  `<linearGradient id="${id}" x2="${x2}" y2="${y2}">${stops(colours)}</linearGradient>`;

export const radial = (id: string, colours: readonly string[], attributes = ''): string =>
  `<radialGradient id="${id}" ${attributes}>${stops(colours)}</radialGradient>`;

export const repeat = (count: number, draw: (index: number) => string): string =>
  Array.from({ length: count }, (_, index) => draw(index)).join('');

export function hash(text: string): number {
  let mixed = 2166136261;
  for (const letter of text) mixed = Math.imul(mixed ^ letter.codePointAt(0)!, 16777619);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 2246822507);
  return (mixed ^ (mixed >>> 13)) >>> 0;
}

/** The same seed always picks the same. */
export const pick = <Choice>(seed: string, choices: readonly Choice[]): Choice =>
  choices[hash(seed) % choices.length]!;

/** Numbers from 0 to 1 that look random and are the same for the same seed. */
export function dice(seed: string): () => number {
  let rolls = 0;
  return () => hash(`${seed}/${rolls++}`) / 2 ** 32;
}

function stops(colours: readonly string[]): string {
  const last = colours.length - 1;
  return colours.map((colour, index) => `<stop offset="${index / last}" stop-color="${colour}"/>`).join('');
}
