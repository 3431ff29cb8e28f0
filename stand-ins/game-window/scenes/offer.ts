import { frame, label, medallion } from './shapes';

export interface Card {
  /** Below the CDN's pictures. */
  picture: string;
  name: string;
  edge: string;
  words: string;
}

/** Where a game lays three cards. The overlays put their advice at the same places. */
interface Layout {
  centres: [number, number, number];
  width: number;
  top: number;
}

export const EDGES = { Silver: '#aebbd0', Gold: '#f0c35a', Prismatic: '#b9b0ff' };
const LETTERS_IN_LINE = 28;

export const ARENA_CARDS: Layout = { centres: [605.5, 960, 1314.5], width: 323, top: 193 };
export const MAYHEM_CARDS: Layout = { centres: [598.1, 966, 1334], width: 317, top: 193 };
export const TFT_CARDS: Layout = { centres: [506, 960, 1414], width: 340, top: 330 };

/** Three augments to choose from, over the dimmed game. On a wide screen they keep to the middle. */
export function offer({ centres, width, top }: Layout, cards: Card[], shift = 0): string {
  const drawn = cards.map(({ picture, name, edge, words }, index) => {
    const centre = centres[index]! + shift;
    const left = centre - width / 2;
    return [
      frame(left, top, width, 500, { stroke: edge, fill: 'url(#card)', radius: 14 }),
      frame(left + 9, top + 9, width - 18, 482, { stroke: `${edge}30`, radius: 8 }),
      medallion(picture, centre, top + 141, 85, edge),
      label(name.toUpperCase(), centre, top + 290, 28, { fill: '#fff', font: 'Oswald' }),
      `<path d="M${centre - 70} ${top + 312}h140" stroke="${edge}"/>`,
      ...linesOf(words).map((line, row) =>
        label(line, centre, top + 352 + row * 26, 17, { fill: '#b8b6d6' }),
      ),
    ].join('');
  });
  return '<rect width="100%" height="100%" fill="#05040f" opacity=".55"/>' + drawn.join('');
}

function linesOf(words: string): string[] {
  const lines = [''];
  for (const word of words.split(/<br>| /)) {
    const longer = `${lines.at(-1)} ${word}`.trim();
    if (longer.length <= LETTERS_IN_LINE) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}
