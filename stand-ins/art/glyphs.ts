import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

type IconSet = { icons: Record<string, { body: string } | undefined> };

const require = createRequire(import.meta.url);
const fonts = new Map<string, string>();

/** A set is megabytes of JSON, and is read when the first picture needs it. */
function bodyOf(set: string, name: string): string {
  const icon = (require(`@iconify-json/${set}/icons.json`) as IconSet).icons[name];
  if (!icon) throw new Error(`no glyph "${name}" in ${set}`);
  return icon.body;
}

/** A shape of Game Icons in a box of 512, without a colour of its own. */
export const glyph = (name: string): string =>
  bodyOf('game-icons', name).replaceAll(' fill="currentColor"', '');

/** A shape of the interface icons in a box of 256. */
export const interfaceGlyph = (name: string): string => bodyOf('ph', name);

/** A picture can load nothing, so it carries the fonts that it names. */
export function embeddedFont(family: 'Oswald' | 'Roboto', weight: 500 | 700): string {
  const name = family.toLowerCase();
  const file = require.resolve(`@fontsource/${name}/files/${name}-latin-${weight}-normal.woff2`);
  if (!fonts.has(file)) fonts.set(file, readFileSync(file, 'base64'));
  return `<style>@font-face{font-family:${family};src:url(data:font/woff2;base64,${fonts.get(file)})}</style>`;
}

/** Bold capitals, centred on `x`. */
export function lettering(text: string, x: number, y: number, size: number, fill: string): string {
  return `${embeddedFont('Oswald', 700)}
    <text x="${x}" y="${y}" font-family="Oswald" font-size="${size}" text-anchor="middle" fill="${fill}">${text}</text>`;
}
