/*
 * Paints the ground of a LoL match, where a lane and a river cross in the middle, with towers,
 * minions and two champions on it. The scene is drawn at the fixed size and then scaled as a whole
 * to the window. Lane and river exist twice, as paths to paint and as straight lines to measure
 * by; stones, ripples and plants are placed by the lines, so both forms must change together.
 */
import { dice, hsl, repeat } from '../../art/svg';
import { grass, patches, RELIEF, woods } from './nature';
import { BLUE, champion, emblem, gauge, GREEN, HEIGHT, RED, shadow, wash, WIDTH } from './shapes';

const LANE = 'M-100 1070L2020 10';
const RIVER = 'M-100-117C400 130 620 380 960 540S1500 830 2020 1197';

/**
 * The same line as `LANE`: x = -100 gives 1070 and x = 2020 gives 10.
 */
const laneAt = (x: number) => 540 - (x - 960) * 0.5;
const riverAt = (x: number) => 540 + (x - 960) * 0.62;
/**
 * Distances are measured straight up and down, not at right angles to the lane or river, so the
 * true gap is somewhat smaller than the number.
 */
const isClear = (x: number, y: number, ofLane: number, ofRiver: number) =>
  Math.abs(y - laneAt(x)) > ofLane && Math.abs(y - riverAt(x)) > ofRiver;

/** The middle lane of a LoL match, where it crosses the river. It fills a window of any shape. */
export function valley(width: number): string {
  // Scales about the middle and by no less than 1, so the height is always filled. A width of 2560
  // gives 1.33 and cuts 180 units of the window's height from top and bottom; a width of 1440
  // keeps the scale and cuts 240 from each side.
  const place = `translate(${width / 2} ${HEIGHT / 2}) scale(${Math.max(1, width / WIDTH)}) translate(${-WIDTH / 2} ${-HEIGHT / 2})`;
  // Painted from back to front. The woods are tested 50 above the root, because trees rise from
  // it: below the lane they must stand further off so as not to cover it.
  const painted = [
    ground(),
    paving(),
    ripples(),
    grass('tufts', (x, y) => isClear(x, y, 140, 140)),
    woods('woods', 620, 128, (x, y) => isClear(x, y - 50, 265, 225)),
    tower(420, 800, 'blue-glow', BLUE),
    tower(1440, 330, 'red-glow', RED),
    '<ellipse cx="900" cy="440" rx="800" ry="480" fill="url(#sun)"/>',
    minions(850, 640, BLUE, '#a9dcfa'),
    minions(1090, 505, RED, '#ffb0ab'),
    champion('ysolde', 780, 570, GREEN, 0.78),
    champion('ignatha', 1190, 400, RED, 0.52),
    wash('fill="url(#vignette)"'),
  ];
  return `<g transform="${place}">${painted.join('')}</g>`;
}

function ground(): string {
  // The bands lie on one path and later ones cover earlier ones, so the widths must go from wide
  // to narrow for the outer colours to remain as banks.
  const bands = (path: string, widths: Record<string, number>) =>
    Object.entries(widths)
      .map(([colour, width]) => `<path d="${path}" stroke="${colour}" stroke-width="${width}"/>`)
      .join('');
  // The lane follows the river and so crosses over it. The relief stays outside the group, which
  // keeps it clear of the fraying filter.
  return `${wash('fill="#35603a"')}<g filter="url(#rough)" fill="none">${patches('meadow', 88, 24)}
    ${bands(RIVER, { '#56654a': 226, '#3f9694': 176, '#247382': 128, '#1c5f75': 60 })}
    ${bands(LANE, { '#62703f': 290, '#94835a': 226, '#a8966a': 120 })}</g>${RELIEF}`;
}

function paving(): string {
  const roll = dice('paving');
  return repeat(190, () => {
    const x = roll() * WIDTH;
    // The middle of a stone is at most 95 above or below the lane's line, inside the band of 226.
    const place = `cx="${x}" cy="${laneAt(x) + (roll() - 0.5) * 190}" rx="${9 + roll() * 20}" ry="${5 + roll() * 8}"`;
    return `<ellipse ${place} fill="${hsl(42, 16, 48 + roll() * 16)}" stroke="#4d452e" stroke-opacity=".45" opacity=".7"/>`;
  });
}

function ripples(): string {
  const roll = dice('ripples');
  const strokes = repeat(70, () => {
    const x = roll() * WIDTH;
    const y = riverAt(x) + (roll() - 0.5) * 100;
    // Near the crossing the lane covers the water, so ripples there are left out. At x = 960 both
    // lines are at 540, and an offset of at most 50 is far below 180.
    return Math.abs(y - laneAt(x)) > 180 ? `M${x} ${y}q12 1 26 13` : '';
  });
  return `<path d="${strokes}" fill="none" stroke="#c8f6f0" stroke-opacity=".4" stroke-width="2" stroke-linecap="round"/>`;
}

function tower(x: number, y: number, glow: string, colour: string): string {
  // `x` and `y` are the middle of the foot, and the crystal hovers 200 above. `glow` has to be the
  // id of a gradient in `PAINTS`.
  return `${shadow(x + 20, y + 8, 120)}<g transform="translate(${x} ${y})">
    <ellipse rx="72" ry="30" fill="#3f4848"/><ellipse cy="-10" rx="72" ry="30" fill="#828b82"/>
    <path d="M-42-14L-26-140H26L42-14Q0 10-42-14z" fill="url(#stone)"/>
    <path d="M-37-55Q0-36 37-55M-31-98Q0-82 31-98" fill="none" stroke="#0005" stroke-width="3"/>
    <path d="M-40-168l12 8 10-10 18 8 18-8 10 10 12-8-8 34Q0-122-32-134z" fill="url(#stone)" stroke="#2d3535" stroke-width="2"/>
    <circle cy="-200" r="90" fill="url(#${glow})"/>
    <path d="M0-240L20-200 0-166-20-200z" fill="${colour}"/><path d="M0-240L-20-200 0-166z" fill="#fff" opacity=".55"/></g>`;
}

function minions(x: number, y: number, team: string, tint: string): string {
  const minion = (kind: string, dx: number, dy: number, health: number) =>
    shadow(x + dx, y + dy + 20, 30) +
    emblem(kind, x + dx, y + dy, 46, tint, '#10161c') +
    gauge(x + dx - 20, y + dy - 35, 40, 6, health, team);
  // Each minion stands lower than the one before, so the nearer ones are painted over those
  // behind.
  return minion('swordman', 0, 0, 0.4) + minion('swordman', 55, 25, 0.65) + minion('bowman', -60, 50, 0.9);
}
