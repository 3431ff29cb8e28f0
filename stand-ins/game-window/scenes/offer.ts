import { frame, label, medallion, wash } from './shapes';

interface Card {
  /** Below the CDN's pictures of LoL. */
  picture: string;
  name: string;
  edge: string;
  lines: string[];
}

/** Three cards, and where a game lays them. The overlays put their advice at the same places. */
interface Offer {
  centres: [number, number, number];
  width: number;
  top: number;
  cards: Card[];
}

const [SILVER, GOLD, PRISMATIC] = ['#aebbd0', '#f0c35a', '#b9b0ff'];

function card(id: number, name: string, edge: string, ...lines: string[]): Card {
  return { picture: `arena-augments-v2/${id}.png`, name, edge, lines };
}

const FAIR_ODDS = card(201, 'FAIR ODDS', GOLD, 'Every third strike rolls', 'twice and keeps the better.');

// The cards of Arena and Mayhem are those of the scripted match's scene `augment-offer`.

export const ARENA_OFFER: Offer = {
  centres: [605.5, 960, 1314.5],
  width: 323,
  top: 193,
  cards: [
    FAIR_ODDS,
    {
      picture: 'dd/game-items/447101.png',
      name: 'ORB OF MANY COLOURS',
      edge: PRISMATIC,
      lines: ['Your abilities', 'strike twice.'],
    },
    card(103, 'KEEN EYE', SILVER, 'See a little farther', 'than your enemies.'),
  ],
};

export const MAYHEM_OFFER: Offer = {
  centres: [598.1, 966, 1334],
  width: 317,
  top: 193,
  cards: [
    card(202, 'MISER’S HOARD', GOLD, 'Gain a random', 'legendary item.'),
    FAIR_ODDS,
    card(203, 'HEAVY HITTER', GOLD, 'Your attacks deal a share', 'of your health as damage.'),
  ],
};

export const TFT_OFFER: Offer = {
  centres: [506, 960, 1414],
  width: 340,
  top: 330,
  cards: [
    card(101, 'LUCKY PURSE', SILVER, 'Find 12 gold now and', '2 more after each round.'),
    FAIR_ODDS,
    card(301, 'TAILWIND', PRISMATIC, 'Each spell you cast lends', 'your allies 8% haste.'),
  ],
};

/** Three augments to choose from, over the dimmed game. */
export function offer({ centres, width, top, cards }: Offer): string {
  const drawn = cards.map(({ picture, name, edge, lines }, index) => {
    const centre = centres[index]!;
    const left = centre - width / 2;
    return [
      frame(left, top, width, 500, { stroke: edge, fill: 'url(#card)', radius: 14 }),
      frame(left + 9, top + 9, width - 18, 482, { stroke: `${edge}30`, radius: 8 }),
      medallion(picture, centre, top + 141, 85, edge),
      label(name, centre, top + 290, 28, { fill: '#fff', font: 'Oswald' }),
      `<path d="M${centre - 70} ${top + 312}h140" stroke="${edge}"/>`,
      ...lines.map((line, row) => label(line, centre, top + 352 + row * 26, 17, { fill: '#b8b6d6' })),
    ].join('');
  });
  return wash('fill="#05040f" opacity=".55"') + drawn.join('');
}
