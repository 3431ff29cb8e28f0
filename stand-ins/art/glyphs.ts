import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

type IconSet = { icons: Record<string, { body: string } | undefined> };

const require = createRequire(import.meta.url);
let oswald: string | undefined;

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

/** Bold capitals, centred on `x`. A picture can load nothing, so it carries its font. */
export function lettering(text: string, x: number, y: number, size: number, fill: string): string {
  oswald ??= readFileSync(
    require.resolve('@fontsource/oswald/files/oswald-latin-700-normal.woff2'),
    'base64',
  );
  return `<style>@font-face{font-family:O;src:url(data:font/woff2;base64,${oswald})}</style>
    <text x="${x}" y="${y}" font-family="O" font-size="${size}" text-anchor="middle" fill="${fill}">${text}</text>`;
}
