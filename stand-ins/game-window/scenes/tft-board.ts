/*
 * Paints the whole TFT board as one still picture, from the ground up. Hexes and champions get
 * their places from the same `hexAt`, so a change to the slant moves both together. The plants are
 * kept off the board by tests of their own, which widen with `y` as the board's sides do and must
 * be adapted if its outline changes.
 */
import { repeat } from '../../art/svg';
import { grass, patches, RELIEF, woods } from './nature';
import { champion, emblem, face, frame, GREEN, wash } from './shapes';

const COLUMNS = 7;
const ROWS = 8;
/**
 * Rows 4 to 7 are the player's half, so the team stays within them.
 */
const TEAM = [
  { slug: 'brannoch', column: 2, row: 4 },
  { slug: 'gorrum', column: 3, row: 4 },
  { slug: 'ulla', column: 4, row: 4 },
  { slug: 'fenwick', column: 1, row: 6 },
  { slug: 'ysolde', column: 0, row: 7 },
  { slug: 'kestra', column: 5, row: 7 },
];

/** The board is seen at a slant: a nearer row is larger. */
function hexAt(column: number, row: number) {
  // Odd rows are shifted by half a hex, and 3.25 is the mean column with that shift counted in, so
  // the board is centred on 960. Column 2 in row 4 has scale 0.96 and lies at x = 806.4, y =
  // 473.6.
  const scale = 0.8 + row * 0.04;
  return {
    x: 960 + (column - 3.25 + (row % 2) / 2) * 128 * scale,
    y: 200 + row * 62 + row * row * 1.6,
    scale,
  };
}

/** A TFT player's own board, with the bench below it. */
export function tftBoard(): string {
  // The order is that of the layers. `RELIEF` blends with what is below it, so it follows the
  // ground and precedes the hexes, which stay flat. The vignette comes last to darken the edges of
  // everything.
  return [
    wash('fill="#27494a"'),
    `<g filter="url(#rough)">${patches('meadow', 140, 20)}</g>`,
    '<path d="M545 112H1375L1570 880H350z" fill="#232b30"/>',
    '<path d="M550 104H1370L1560 858H360z" fill="#717a76" stroke="#9aa298" stroke-width="4"/>',
    '<path d="M574 136H1346L1500 764H420z" fill="#54774f" stroke="#39433f" stroke-width="6"/>',
    RELIEF,
    repeat(COLUMNS * ROWS, (index) => hex(index % COLUMNS, Math.floor(index / COLUMNS))),
    repeat(9, (seat) =>
      frame(425 + seat * 120, 780, 110, 64, { stroke: '#4a5451', fill: '#5c6663', radius: 6 }),
    ),
    grass('tufts', (x, y) => Math.abs(x - 960) > 440 + y * 0.24),
    woods('grove', 420, 160, (x, y) => Math.abs(x - 960) > 480 + y * 0.25 || y < 70),
    crystal(548, 112) + crystal(1372, 112) + crystal(366, 850) + crystal(1554, 850),
    '<ellipse cx="960" cy="460" rx="700" ry="440" fill="url(#sun)" opacity=".6"/>',
    ...TEAM.map(({ slug, column, row }) => {
      const { x, y } = hexAt(column, row);
      // Raised by 26, so that the ring under the champion lies 8 below the middle of its hex.
      return champion(slug, x, y - 26, GREEN);
    }),
    face('murk', 480, 802, 30, '#9aa3b5') + face('nyx', 600, 802, 30, '#3f9bf0'),
    wash('fill="url(#vignette)"'),
  ].join('');
}

function hex(column: number, row: number): string {
  const { x, y, scale } = hexAt(column, row);
  const isOwnHalf = row >= ROWS / 2;
  const paint = isOwnHalf ? 'fill="#ffffff12" stroke="#d9f3ff66"' : 'fill="#0002" stroke="#0003"';
  // The outline is 118 wide, which 1.02 makes about 120 against a column step of 128, leaving a
  // gap. The smaller vertical scale flattens the hex to fit the slant.
  return `<path transform="translate(${x} ${y}) scale(${scale * 1.02} ${scale * 0.74})" d="M0-66L59-33V33L0 66-59 33V-33z" ${paint} stroke-width="2"/>`;
}

function crystal(x: number, y: number): string {
  const glow = `<circle cx="${x}" cy="${y - 30}" r="80" fill="url(#blue-glow)"/>`;
  return glow + emblem('crystal-growth', x, y - 26, 72, '#bdeeff', '#17465f');
}
