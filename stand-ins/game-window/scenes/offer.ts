import { frame, label, medallion, wash } from './shapes';

/** Where a game lays its three cards. The overlays put their advice at the same places. */
interface OfferPlaces {
  centres: [number, number, number];
  width: number;
  top: number;
}

export const ARENA_OFFER: OfferPlaces = { centres: [605.5, 960, 1314.5], width: 323, top: 193 };
export const MAYHEM_OFFER: OfferPlaces = { centres: [598.1, 966, 1334], width: 317, top: 193 };
export const TFT_OFFER: OfferPlaces = { centres: [506, 960, 1414], width: 340, top: 330 };

const CARDS = [
  {
    id: 101,
    name: 'LUCKY PURSE',
    edge: '#aebbd0',
    lines: ['Find 12 gold now and', '2 more after each round.'],
  },
  {
    id: 201,
    name: 'FAIR ODDS',
    edge: '#f0c35a',
    lines: ['Every third strike rolls', 'twice and keeps the better.'],
  },
  {
    id: 301,
    name: 'TAILWIND',
    edge: '#b9b0ff',
    lines: ['Each spell you cast lends', 'your allies 8% haste.'],
  },
];

/** Three augments to choose from, over the dimmed game. */
export function offer({ centres, width, top }: OfferPlaces): string {
  const cards = CARDS.map(({ id, name, edge, lines }, index) => {
    const centre = centres[index]!;
    const left = centre - width / 2;
    return [
      frame(left, top, width, 500, { stroke: edge, fill: 'url(#card)', radius: 14 }),
      frame(left + 9, top + 9, width - 18, 482, { stroke: `${edge}30`, radius: 8 }),
      medallion(`arena-augments-v2/${id}.png`, centre, top + 141, 85, edge),
      label(name, centre, top + 290, 28, { fill: '#fff', font: 'Oswald' }),
      `<path d="M${centre - 70} ${top + 312}h140" stroke="${edge}"/>`,
      ...lines.map((line, row) => label(line, centre, top + 352 + row * 26, 17, { fill: '#b8b6d6' })),
    ].join('');
  });
  return wash('fill="#05040f" opacity=".55"') + cards.join('');
}
