// Frames and emblems. Each gives nothing for a name that it doesn't know.

import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { PRISM } from './game-pictures';
import { lettering } from './glyphs';
import { hsl, linear, repeat, type Shades, svg } from './svg';

/** The colour of a TFT champion's cost. */
export const COSTS = createDict({ 1: '#9aa3b5', 2: '#35b779', 3: '#3f9bf0', 4: '#c45ae6', 5: '#f2b93b' });

/**
 * The first shade doubles as the outline of the plate and of a plain badge. CHROMATIC brings four
 * shades, so its gradient has one stop more than the others.
 */
const SYNERGY_STYLES = createDict<Shades>({
  NO_STYLE: ['#45416b', '#2a2750', '#1b1838'],
  BRONZE: ['#c98a5a', '#96582f', '#5d331b'],
  SILVER: ['#a9b6cb', '#72809a', '#465069'],
  GOLD: ['#f0c75e', '#c08a26', '#7d5213'],
  CHROMATIC: PRISM,
  ORANGE: ['#ffa257', '#e8602a', '#96290f'],
});

/**
 * Degrees on the colour wheel. A letter without an entry gets no badge.
 */
const TIER_HUES = createDict({ S: 338, A: 28, B: 46, C: 152, D: 205, E: 255, M: 295 });

/** From the lowest up. */
const RANKS: [name: string, hue: number, saturation: number][] = [
  ['unranked', 235, 14],
  ['iron', 20, 8],
  ['bronze', 22, 52],
  ['silver', 212, 22],
  ['gold', 42, 82],
  ['platinum', 184, 55],
  ['emerald', 150, 65],
  ['diamond', 222, 85],
  ['master', 285, 72],
  ['grandmaster', 356, 78],
  ['challenger', 196, 95],
];
/**
 * An index into RANKS, where 8 is master, so the last three ranks wear a crown. A rank added below
 * master would shift it.
 */
const FIRST_CROWNED_RANK = 8;

export function tierBadge(letter: string): string | undefined {
  const hue = TIER_HUES[letter];
  if (hue === undefined) return undefined;
  const plate = hexagon([hsl(hue, 92, 80), hsl(hue, 80, 68), hsl(hue, 62, 54)]);
  // The hexagon is drawn in a box 56 wide, so a shift of 4 centres it in 64.
  return svg(64, 64, `<g transform="translate(4)">${plate}</g>`, lettering(letter, 32, 45, 33, '#16122e'));
}

/** The higher the rank, the more feathers. */
export function rankBadge(rank: string): string | undefined {
  const step = RANKS.findIndex(([name]) => name === rank);
  if (step < 0) return undefined;
  const [, hue, saturation] = RANKS[step]!;
  const metal = (lightness: number) => hsl(hue, saturation, lightness);
  // The feathers grow in steps: none for unranked, 1 for iron and bronze, 2 from silver (3 / 2.5 =
  // 1.2, rounded up) to platinum, 3 for emerald and diamond, and 4 from master on.
  const wing = repeat(
    Math.ceil(step / 2.5),
    (n) =>
      `<path d="M27 ${40 + n * 3}Q${8 + n} ${34 + n * 5} ${1 + n * 2.5} ${11 + n * 10}Q14 ${24 + n * 7} 27 ${26 + n * 5}z"/>`,
  );
  const crown = step >= FIRST_CROWNED_RANK ? '<path d="M22 17L20 5 27 10 32 1 37 10 44 5 42 17z"/>' : '';
  // Only the left wing is computed. The matrix maps x to 64 - x, which mirrors it about the middle
  // of the picture.
  return svg(
    64,
    64,
    linear('m', [metal(84), metal(56), metal(32)]),
    `<g fill="url(#m)" stroke="${metal(13)}" stroke-linejoin="round">
      ${wing}<g transform="matrix(-1 0 0 1 64 0)">${wing}</g>${crown}<path d="M32 12L47 23 44 44 32 60 20 44 17 23z"/>
    </g>
    <path d="M32 21L40 32 32 48 24 32z" fill="${metal(20)}"/>
    <path d="M32 24L37.5 32 32 43z" fill="${metal(88)}"/>
    <path d="M32 24L26.5 32 32 43z" fill="${metal(62)}"/>`,
  );
}

export function synergyPlate(style: string): string | undefined {
  const shades = SYNERGY_STYLES[style];
  // An unknown style has no shades, and that undefined passes straight through as the result.
  return shades && svg(56, 64, hexagon(shades));
}

export function synergyBadge(style: string, isHeadliner: boolean): string | undefined {
  const shades = SYNERGY_STYLES[style];
  if (!shades) return undefined;
  // A headliner is told apart by its white outline alone; the fill stays that of the style.
  const outline = `stroke="${isHeadliner ? '#fff' : shades[0]}" stroke-width="3" stroke-linejoin="round"`;
  return svg(
    88,
    68,
    linear('h', shades),
    `<path d="M16 12H72L86 34 72 56H16L2 34z" fill="url(#h)" ${outline}/>`,
  );
}

/** Costs above 5 look like 5. */
export function costFrame(cost: string): string {
  // The fallback takes in whatever COSTS lacks, so a cost of 7 gets the colour of 5 and a frame
  // always comes back.
  return svg(
    140,
    30,
    `<path d="M0 0H140L122 7H88L70 24 52 7H18z" fill="${COSTS[cost] ?? COSTS[5]}"/>`,
    '<path d="M70 3L78 10 70 18 62 10z" fill="#fff" opacity=".85"/>',
  );
}

export function prismaticFrame(): string {
  // A stroke straddles its path, so a width of 4 on a rectangle inset by 2 reaches the picture's
  // edge without being cut off.
  const frame =
    '<rect x="2" y="2" width="44" height="44" rx="4" fill="none" stroke="url(#p)" stroke-width="4"/>';
  return svg(48, 48, linear('p', PRISM, 1), frame);
}

/** A streak of light that a page sweeps over an icon. */
export function gleam(): string {
  // With y2 at 0 the gradient runs level, and its clear ends let the streak fade out on both
  // sides.
  return svg(
    48,
    48,
    linear('p', ['#fff0', '#fffb', '#fff0'], 1, 0),
    '<path d="M22 0H44L26 48H4z" fill="url(#p)"/>',
  );
}

/**
 * Gives a fragment for a box of 56 by 64, gradient included. The gradient's id is fixed, so a
 * picture that holds this must not define another "h".
 */
function hexagon(shades: Shades): string {
  return `${linear('h', shades)}
    <path d="M28 2L54 17V47L28 62 2 47V17z" fill="url(#h)" stroke="${shades[0]}" stroke-width="3" stroke-linejoin="round"/>
    <path d="M28 8L49 20V44L28 56 7 44V20z" fill="none" stroke="#000" stroke-opacity=".25" stroke-width="1.5"/>`;
}
