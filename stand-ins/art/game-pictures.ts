/*
 * Draws the larger pictures as SVG text from a glyph, a hue and a slug. The builders share a few
 * layers: sky lays down a glow with rays and motes, figure inks the glyph, and bust sets a figure
 * on a pair of shoulders. Variations come from seeds made of the slug, so the same subject gives
 * the same picture each time. Each helper uses fixed gradient ids, so a picture can hold only one
 * sky, one figure and one bust.
 */
import { glyph } from './glyphs';
import type { Subject } from './looks';
import { dice, hsl, linear, pick, radial, repeat, type Shades, svg } from './svg';

const STEEL: Shades = ['#ffffff', '#c3d0e4', '#63718f'];
const GOLD: Shades = ['#fff6cf', '#f0c35a', '#a8621c'];
const SILVER: Shades = ['#f4f8ff', '#aebbd0', '#5c6880'];
/**
 * Frames use all four colours, while figure takes only the first three for a glyph.
 */
export const PRISM: Shades = ['#b9fff1', '#9fc4ff', '#e4a9ff', '#ffe3a8'];
const NIGHT = '#100d26';

/**
 * Light along the top and left, dark along the right and bottom. The coordinates fit a picture of
 * 64 by 64 only.
 */
const BEVEL = `<path d="M1 63V1H63" fill="none" stroke="#fff" stroke-opacity=".22" stroke-width="2"/>
  <path d="M63 1V63H1" fill="none" stroke="#000" stroke-opacity=".5" stroke-width="2"/>`;

interface Square {
  x: number;
  y: number;
  size: number;
}

/**
 * A size of 48 in a box of 64 leaves a margin of 8 on each side.
 */
const centred = (box: number, size: number): Square => ({ x: (box - size) / 2, y: (box - size) / 2, size });

export function portrait(subject: Subject): string {
  return svg(120, 120, sky(subject, 120, 120), bust(subject, { x: 16, y: 12, size: 88 }));
}

/** A champion before hills. `centre` is where it stands, as a part of the width. */
export function poster(subject: Subject, width: number, height: number, centre: number): string {
  // The prefix gives the hills rolls of their own, apart from those that sky draws from the bare
  // slug.
  const roll = dice(`hills ${subject.slug}`);
  // From the farthest to the nearest, each ridge lower and darker: lightness 24, 17, then 10. The
  // 17 points run from x = 0 to the full width, and the first ridge wavers between 0.5 and 0.66 of
  // the height.
  const hills = [0.5, 0.64, 0.8].map((top, depth) => {
    const ridge = repeat(17, (step) => `L${(step * width) / 16} ${height * (top + roll() * 0.16)}`);
    return `<path fill="${hsl(subject.hue - 12, 52, 24 - depth * 7)}" opacity=".85" d="M0 ${height}${ridge}V${height}z"/>`;
  });
  // At a height of 100 the bust's square spans 12 to 80, but its shoulders reach 12 + 68 * 1.35 =
  // 103.8, so the lower edge crops them.
  const size = height * 0.68;
  return svg(
    width,
    height,
    sky(subject, width, height, centre),
    `<circle cx="${width * centre}" cy="${height * 0.4}" r="${height * 0.4}" fill="#fff" opacity=".1"/>`,
    ...hills,
    bust(subject, { x: width * centre - size / 2, y: height * 0.12, size }),
  );
}

export function item({ slug, glyph, hue }: Subject): string {
  const tinted: Shades = [hsl(hue + 30, 100, 93), hsl(hue + 10, 85, 68), hsl(hue, 70, 38)];
  return svg(
    64,
    64,
    radial('s', [hsl(hue, 62, 38), hsl(hue - 10, 55, 17), hsl(hue - 20, 50, 7)], 'r=".75"'),
    '<rect width="64" height="64" fill="url(#s)"/>',
    figure(glyph, centred(64, 48), pick(`metal ${slug}`, [STEEL, GOLD, tinted]), '#0c0a16', hsl(hue, 95, 66)),
    BEVEL,
  );
}

/** Also spells and profile icons. */
export function ability(subject: Subject): string {
  const { glyph, hue } = subject;
  const shades: Shades = ['#fff', hsl(hue + 22, 100, 84), hsl(hue + 8, 100, 64)];
  const shape = figure(glyph, centred(64, 52), shades, hsl(hue - 10, 75, 18), hsl(hue + 15, 100, 66));
  return svg(64, 64, sky(subject, 64, 64), shape, BEVEL);
}

export function videoPoster(subject: Subject): string {
  // The picture is not square, so the place is worked out by hand: (384 - 140) / 2 = 122 and (216
  // - 140) / 2 = 38.
  const shape = figure(subject.glyph, { x: 122, y: 38, size: 140 }, STEEL, NIGHT, '#fff');
  return svg(384, 216, sky(subject, 384, 216), shape);
}

export function rune({ glyph, hue }: Subject): string {
  const shades: Shades = ['#fff', hsl(hue, 95, 76), hsl(hue, 80, 54)];
  return svg(
    64,
    64,
    radial('s', [hsl(hue, 60, 30), hsl(hue, 55, 8)]),
    linear('r', [hsl(hue, 90, 78), hsl(hue, 60, 34)]),
    '<circle cx="32" cy="32" r="30" fill="url(#s)" stroke="url(#r)" stroke-width="3"/>',
    figure(glyph, centred(64, 38), shades, hsl(hue, 55, 10), hsl(hue, 90, 45)),
  );
}

/** A slug that ends in -1, -2 or -3 names its metal: silver, gold or prismatic. */
export function augment({ slug, glyph }: Subject): string {
  const metals = [SILVER, GOLD, PRISM];
  // A slug ending in -2 gives index 1, gold. Without such an ending the index is NaN, which finds
  // nothing, and the slug picks a metal by its hash.
  const metal = metals[Number(/-([123])$/.exec(slug)?.[1]) - 1] ?? pick(slug, metals);
  return svg(
    96,
    96,
    radial('s', ['#3b3470', NIGHT], 'r=".7"'),
    '<rect width="96" height="96" fill="url(#s)"/>',
    `<path d="M48 4L92 48 48 92 4 48z" fill="none" stroke="${metal[1]}" stroke-opacity=".45" stroke-width="2"/>`,
    figure(glyph, centred(96, 62), metal, NIGHT, metal[2]),
  );
}

export function emote(glyph: string): string {
  return svg(90, 90, figure(glyph, centred(90, 72), GOLD, '#1a1436', '#ab91ff'));
}

/** Dim enough to carry text. */
export function nightSky(): string {
  const veil = '<rect width="1080" height="662" fill="#14112b" opacity=".62"/>';
  return svg(1080, 662, sky({ slug: 'night', hue: 252 }, 1080, 662, 0.85), veil);
}

/** A glyph inked, lit from above and given a rim of light. */
function figure(name: string, { x, y, size }: Square, shades: Shades, ink: string, rim: string): string {
  // The glyph's box of 512 is scaled to the square, so stroke widths count in glyph units: 28 at
  // size 48 comes to about 2.6. The widest stroke is painted first, and each later layer covers
  // the middle of the one before, which leaves a glow, a rim and an ink outline.
  return `<defs><g id="g">${glyph(name)}</g>${linear('f', shades.slice(0, 3))}</defs>
    <g transform="translate(${x} ${y}) scale(${size / 512})" stroke-linejoin="round">
      <use href="#g" fill="${rim}" stroke="${rim}" stroke-width="78" opacity=".14"/>
      <use href="#g" fill="${rim}" stroke="${rim}" stroke-width="46" opacity=".55"/>
      <use href="#g" fill="${ink}" stroke="${ink}" stroke-width="28"/>
      <use href="#g" fill="url(#f)"/>
    </g>`;
}

function sky({ slug, hue }: Omit<Subject, 'glyph'>, width: number, height: number, centre = 0.5): string {
  // Rays and motes draw from one sequence, so adding, dropping or reordering a roll changes what
  // follows it for every slug.
  const roll = dice(slug);
  const spread = () => width * 0.16 * roll();
  // Nine rays, 40 degrees apart, each turned by up to 25 more so that they look uneven.
  const rays = repeat(
    9,
    (ray) =>
      `<path d="M0 0L${width * 1.2} ${-spread()}V${spread()}z" transform="rotate(${ray * 40 + roll() * 25})"/>`,
  );
  const motes = repeat(
    width > 200 ? 46 : 8,
    () =>
      `<circle cx="${roll() * width}" cy="${roll() * height}" r="${0.5 + roll() * 1.4}" opacity="${0.2 + roll() * 0.5}"/>`,
  );
  const glow = [hsl(hue + 14, 85, 58), hsl(hue, 68, 30), hsl(hue - 22, 60, 9)];
  return `${radial('s', glow, `cx="${centre}" cy=".36" r=".82"`)}
    <rect width="${width}" height="${height}" fill="url(#s)"/>
    <g transform="translate(${width * centre} ${height * 0.38})" fill="#fff" opacity=".075">${rays}</g>
    <g fill="${hsl(hue + 25, 100, 86)}">${motes}</g>`;
}

function bust({ slug, glyph, hue }: Subject, place: Square): string {
  const skin = pick<Shades>(`skin ${slug}`, [
    ['#fffdf4', '#ffe9b8', '#e0a552'],
    ['#ffffff', hsl(hue + 10, 90, 90), hsl(hue + 5, 70, 66)],
  ]);
  // The shoulders are drawn in units of a hundredth of the square and overrun it on both sides and
  // below. The figure comes last, to lie over the collar.
  return `${linear('b', [hsl(hue - 12, 45, 24), hsl(hue - 22, 55, 6)], 0)}
    <g transform="translate(${place.x} ${place.y}) scale(${place.size / 100})">
      <path d="M-22 135C-20 98 6 90 28 80L50 70 72 80C94 90 120 98 122 135z" fill="url(#b)"
        stroke="${hsl(hue + 20, 90, 72)}" stroke-opacity=".6" stroke-width="1.4"/>
      <path d="M24 84L50 116 76 84" fill="none" stroke="${hsl(42, 70, 60)}" stroke-width="2.2"/>
    </g>
    ${figure(glyph, place, skin, hsl(hue - 15, 60, 11), hsl(hue + 20, 100, 78))}`;
}
