/*
 * Scatters plants, rocks and blots of colour over a scene, as strings of SVG. Each scatterer draws
 * its numbers from one `dice` made from its seed, so the order of the rolls is part of the
 * picture: a roll added or removed changes what comes after it. Grass and woods ask the caller's
 * `Ground` test where they may grow, which keeps the scenes' own layout out of here.
 */
import { dice, hsl, repeat } from '../../art/svg';
import { HEIGHT, shadow, wash, WIDTH } from './shapes';

/** Whether something may grow at a place. */
type Ground = (x: number, y: number) => boolean;

/** Light on uneven ground, over whatever was painted before. */
export const RELIEF = wash('filter="url(#relief)" style="mix-blend-mode:soft-light" opacity=".55"');

/** Blots of colour, for the filter `rough` to fray. */
export function patches(seed: string, hue: number, lightness: number): string {
  const roll = dice(seed);
  return repeat(32, () => {
    const place = `cx="${roll() * WIDTH}" cy="${roll() * HEIGHT}" rx="${90 + roll() * 190}" ry="${50 + roll() * 90}"`;
    return `<ellipse ${place} fill="${hsl(hue + roll() * 60, 34, lightness + roll() * 13)}" opacity=".65"/>`;
  });
}

export function grass(seed: string, isFree: Ground): string {
  const roll = dice(seed);
  return repeat(1100, () => {
    // The kind is rolled before the ground is tested, so a refused place uses up three rolls like
    // any other, and a change to `isFree` leaves the other tufts as they were.
    const [x, y, kind] = [roll() * WIDTH, roll() * HEIGHT, roll()];
    if (!isFree(x, y)) return '';
    if (kind < 0.12)
      return `<circle cx="${x}" cy="${y}" r="2.4" fill="${kind < 0.06 ? '#f3e6a0' : '#e3b5f0'}"/>`;
    // Kinds below 0.12 have become flowers, so a kind of 0.5 gives hue 105 and lightness 36, and
    // higher kinds are bluer and paler.
    const green = hsl(85 + kind * 40, 42, 26 + kind * 20);
    return `<path d="M${x} ${y}l-5-9m5 9v-12m0 12l5-9" stroke="${green}" stroke-width="2" stroke-linecap="round"/>`;
  });
}

/** Trees and a few rocks, the nearer ones in front. */
export function woods(seed: string, tries: number, hue: number, isFree: Ground): string {
  const roll = dice(seed);
  // All places are rolled before the filter, but looks are rolled after it, for the survivors in
  // order of depth. A changed `isFree` therefore keeps the places and alters the looks. The places
  // reach past the edges so that trees are cut off there instead of stopping short.
  return Array.from({ length: tries }, () => ({ x: roll() * (WIDTH + 80) - 40, y: roll() * (HEIGHT + 120) }))
    .filter(({ x, y }) => isFree(x, y))
    .sort((a, b) => a.y - b.y)
    .map(({ x, y }) =>
      roll() < 0.12
        ? rock(x, y, 14 + roll() * 22)
        : fir(x, y, 70 + roll() * 60, hue + roll() * 30, 15 + roll() * 9),
    )
    .join('');
}

function fir(x: number, y: number, size: number, hue: number, lightness: number): string {
  // Tiers go from the ground up, each narrower and painted over the tip of the one below. At size
  // 100 the lowest is 104 wide and the highest 44, and the top is 137 above the root. The second
  // path of a tier is the lit left side.
  const tiers = repeat(4, (tier) => {
    const half = size * (0.52 - tier * 0.1);
    const base = y - tier * size * 0.27;
    const [from, toTip] = [`M${x - half} ${base}`, `L${x} ${base - size * 0.56}z`];
    const litHem = base + size * 0.1;
    return `<path d="${from}Q${x} ${base + size * 0.2} ${x + half} ${base}${toTip}" fill="${hsl(hue + 14, 44, lightness - 5 + tier * 2)}"/>
      <path d="${from}Q${x - half / 2} ${litHem} ${x + half * 0.1} ${litHem}${toTip}" fill="${hsl(hue - tier * 7, 42, lightness + 3 + tier * 4)}"/>`;
  });
  return shadow(x + size * 0.25, y + 4, size * 0.75) + tiers;
}

function rock(x: number, y: number, size: number): string {
  // The outline is drawn for a size of 20, at which it is 45 wide. The paler second path covers
  // its upper left as the lit face.
  return `${shadow(x + 6, y + 2, size * 1.4)}<g transform="translate(${x} ${y}) scale(${size / 20})">
    <path d="M-22 0L-15-17 2-24 18-14 23 1 4 8z" fill="#4c5859"/><path d="M-22 0L-15-17 2-24 7-10-5-3z" fill="#86928c"/></g>`;
}
