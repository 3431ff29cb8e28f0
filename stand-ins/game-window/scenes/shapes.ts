/*
 * Holds the measures, colours and SVG building blocks from which the scenes are put together. The
 * functions return strings of markup, so callers join them, and what comes later in the string is
 * painted on top. Larger shapes are built from smaller ones: a champion is a shadow, a ring, a
 * face and a gauge. Shapes refer to gradients by id, so they need `PAINTS` in the same SVG, and
 * their pictures stay `cdn:` references until `paintScene` embeds them.
 */
import { glyph } from '../../art/glyphs';
import { linear, radial } from '../../art/svg';

/** Every scene is painted at this size, for which the overlays' geometry is given. */
export const WIDTH = 1920;
/**
 * The height stays the same where a scene is painted for a window of another width.
 */
export const HEIGHT = 1080;

export const BRASS = '#a98d52';
export const GOLD = '#f0c75e';
export const BLUE = '#45b4f0';
export const RED = '#ee5560';
export const GREEN = '#6fdc6a';
/**
 * Keep this at six hex digits, since callers append two more for opacity, as in `${NIGHT}c0`.
 */
export const NIGHT = '#0a1216';

/** The gradients and filters that the shapes name. */
export const PAINTS = `<defs>
  ${linear('plate', ['#16262b', NIGHT], 0)}
  ${linear('card', ['#27234f', '#0e0c22'], 0)}
  ${linear('stone', ['#c9cdc2', '#7f8880', '#454e4d'], 1, 0.3)}
  ${radial('shade', ['#000a', '#0006', '#0000'])}
  ${radial('vignette', ['#0000', '#0000', '#02060a40', '#02060ac0'], 'r=".75"')}
  ${radial('sun', ['#fff2b055', '#fff2b000'])}
  ${radial('blue-glow', ['#7fdcffcc', '#45b4f000'])}
  ${radial('red-glow', ['#ffb08acc', '#ee556000'])}
  <filter id="rough" x="-10%" y="-10%" width="120%" height="120%">
    <feTurbulence type="fractalNoise" baseFrequency=".018" numOctaves="4" seed="3"/>
    <feDisplacementMap in="SourceGraphic" scale="55" xChannelSelector="R" yChannelSelector="G"/>
  </filter>
  <filter id="relief" x="0" y="0" width="100%" height="100%">
    <feTurbulence type="fractalNoise" baseFrequency=".012 .02" numOctaves="5" seed="8"/>
    <feDiffuseLighting surfaceScale="7" lighting-color="#d4d4d4"><feDistantLight azimuth="235" elevation="40"/></feDiffuseLighting>
  </filter>
</defs>`;

/**
 * Covers 1920 by 1080 units and no more, so a scene for a wider window has to scale it up, as
 * `valley` does.
 */
export const wash = (attributes: string): string =>
  `<rect width="${WIDTH}" height="${HEIGHT}" ${attributes}/>`;

export const box = (x: number, y: number, width: number, height: number, fill: string, radius = 0): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"/>`;

export function frame(
  x: number,
  y: number,
  width: number,
  height: number,
  { stroke = BRASS, fill = 'none', radius = 2 } = {},
): string {
  // A stroke lies half on either side of its path. Drawing the path 1 inside keeps the 2 wide
  // stroke within the given box: a frame of 26 has a path of 24, and its outer edge is 26 again.
  return `<rect x="${x + 1}" y="${y + 1}" width="${width - 2}" height="${height - 2}" rx="${radius}" fill="${fill}" stroke="${stroke}" stroke-width="2"/>`;
}

/** A panel of the game's own interface. */
export const plate = (x: number, y: number, width: number, height: number): string =>
  frame(x, y, width, height, { stroke: '#6b5b38', fill: 'url(#plate)', radius: 6 });

/** A picture of the CDN, by the end of its path. `paintScene` puts the picture in place of that. */
export const picture = (path: string, x: number, y: number, width: number, height = width): string =>
  `<image x="${x}" y="${y}" width="${width}" height="${height}" href="cdn:/${path}"/>`;

/**
 * The frame has no fill and comes second, so it covers the rim of the picture and leaves the rest
 * visible.
 */
export const tile = (path: string, x: number, y: number, size: number): string =>
  picture(path, x, y, size) + frame(x, y, size, size, { stroke: '#5d5236' });

/** A round picture in a ring, by its middle. */
export function medallion(path: string, x: number, y: number, radius: number, ring: string): string {
  // The clip is measured on the picture's own box, so it needs no id. The ring grows with the
  // radius between 2 and 4: a radius of 35 gives about 3.2, and one of 85 stops at 4.
  return `<g style="clip-path:circle(50%) fill-box">${picture(path, x - radius, y - radius, 2 * radius)}</g>
    <circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="${ring}" stroke-width="${Math.min(4, Math.max(2, radius / 11))}"/>`;
}

export const face = (slug: string, x: number, y: number, radius: number, ring: string): string =>
  medallion(`champions/icons/${slug}.png`, x, y, radius, ring);

export function label(
  words: string | number,
  x: number,
  y: number,
  size: number,
  { fill = '#e9e2cc', anchor = 'middle', font = 'Roboto' } = {},
): string {
  // `y` is the baseline of the text and not its middle, which is why callers that centre a label
  // add about a third of its size.
  return `<text x="${x}" y="${y}" font-family="${font}" font-size="${size}" fill="${fill}" text-anchor="${anchor}">${words}</text>`;
}

/** "yew-bow" gives "Yew Bow". */
export const nameOf = (slug: string): string =>
  slug.replaceAll('-', ' ').replace(/\b\w/g, (letter) => letter.toUpperCase());

/** A glyph by its middle, outlined where `ink` is given. */
export function emblem(name: string, x: number, y: number, size: number, fill: string, ink?: string): string {
  // The width is in the glyph's units, of which 512 make up `size`. At size 46 the outline is
  // about 4 wide, and `paint-order` puts the fill over its inner half.
  const outline = ink ? `stroke="${ink}" stroke-width="44" stroke-linejoin="round" paint-order="stroke"` : '';
  return `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 512})" fill="${fill}" ${outline}>${glyph(name)}</g>`;
}

/**
 * `share` runs from 0 to 1 and is not clamped, so a larger one would run out of the dark box. At a
 * width of 84, a share of 0.5 fills 41 of the 82 inside the rim.
 */
export const gauge = (
  x: number,
  y: number,
  width: number,
  height: number,
  share: number,
  fill: string,
): string =>
  box(x, y, width, height, '#070b0e', 2) + box(x + 1, y + 1, (width - 2) * share, height - 2, fill, 1);

/**
 * A flattened ellipse, 0.42 as high as it is wide, which matches ground seen at a slant.
 */
export const shadow = (x: number, y: number, radius: number): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="${radius * 0.42}" fill="url(#shade)"/>`;

/** A champion on the ground, under its health. */
export function champion(slug: string, x: number, y: number, colour: string, health = 1): string {
  // `x` and `y` are the middle of the face. The ring on the ground lies 34 lower and is painted
  // first, so the face hides its upper part.
  return `${shadow(x, y + 36, 62)}
    <ellipse cx="${x}" cy="${y + 34}" rx="42" ry="16" fill="none" stroke="${colour}" stroke-width="2" opacity=".7"/>
    ${face(slug, x, y, 35, colour)}${gauge(x - 42, y - 56, 84, 10, health, colour)}`;
}
