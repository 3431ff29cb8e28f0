/*
 * Draws the interface of a TFT match over the board: the frame that stays, and one of three panels
 * for the shop, the items or the augments. The round decides which emblem is lit and, through
 * `standingIn`, what the shop holds. The functions return separate layers, and the caller picks
 * their order, which matters for the augments, since `offer` dims what is painted before it.
 */
import { COSTS } from '../../art/badges';
import { repeat } from '../../art/svg';
import { championBySlug } from '../../tft/data-set/champions';
import { ITEM_OFFER, standingIn } from '../../tft/match/plot';
import type { Round } from '../../tft/match/script';
import { EDGES, offer, TFT_CARDS } from './offer';
import {
  box,
  BRASS,
  emblem,
  frame,
  GOLD,
  label,
  medallion,
  nameOf,
  NIGHT,
  picture,
  plate,
  RED,
  tile,
} from './shapes';

/** The overlays lay their plaques and cards over these. */
const SHOP = { x: 480, y: 929, step: 201, width: 190 };
/**
 * The items are laid out from these numbers, with a gap of 15 between slots, since the step is 238
 * and the width 223.
 */
const ITEM_SLOTS = { x: 288.5, step: 238, width: 223 };

/**
 * `style` is the name of the background picture, and `slug` gives both the icon's path and the
 * words shown.
 */
const SYNERGIES = [
  { slug: 'swordsworn', count: 4, style: 'GOLD' },
  { slug: 'gatekeeper', count: 3, style: 'SILVER' },
  { slug: 'cinder', count: 2, style: 'BRONZE' },
  { slug: 'rime', count: 2, style: 'BRONZE' },
  { slug: 'moonlit', count: 1, style: 'NO_STYLE' },
];
const ITEMS = ITEM_OFFER.slugs;
/**
 * One emblem for each place in a stage, in order: the fourth is the crown and the seventh the paw
 * print.
 */
const ROUND_KINDS = [
  'crossed-swords',
  'crossed-swords',
  'crossed-swords',
  'crown',
  'crossed-swords',
  'crossed-swords',
  'paw-print',
];
/**
 * Two digits of opacity after a six-digit colour, so the board shows through faintly.
 */
const GLASS = `${NIGHT}cc`;

/** The stage at the top, the synergies at the left and the eight players at the right. */
export function tftHud(round: Round): string {
  // The part after the hyphen counts from 1: round "3-2" gives 2 and lights the second emblem, at
  // index 1. A place beyond seven would light none.
  const inStage = Number(round.split('-')[1]);
  return [
    plate(790, -6, 340, 46),
    label(round, 836, 28, 22, { fill: '#fff', font: 'Oswald' }),
    ...ROUND_KINDS.map((kind, index) =>
      emblem(kind, 894 + index * 34, 19, 20, index + 1 === inStage ? GOLD : '#6f8288'),
    ),
    ...SYNERGIES.map(({ slug, count, style }, index) => {
      const y = 284 + index * 52;
      return (
        box(30, y, 140, 40, GLASS, 4) +
        picture(`synergies-bg/${style}.png`, 10, y - 3, 40, 46) +
        picture(`tft-synergies-set18/24-${slug}.svg`, 19, y + 9, 22) +
        label(`${count} ${nameOf(slug)}`, 60, y + 26, 15, { anchor: 'start' })
      );
    }),
    repeat(8, (place) => {
      // Players are 70 apart, and their health falls by 7 with each place, from 94 to 45. The
      // third has the gold ring, the others a red one.
      const y = 220 + place * 70;
      const health = box(1812, y - 14, 64, 28, GLASS, 4) + label(94 - place * 7, 1834, y + 6, 16);
      return health + medallion(`summoner-icons/${place + 3}.png`, 1881, y, 25, place === 2 ? GOLD : RED);
    }),
  ].join('');
}

/** As the game reports it, since the overlay marks single cards. */
export function championShop(round: Round, hasBought: boolean): string {
  // Shop, experience and gold come from one standing, so the panel agrees with itself for the
  // round.
  const { shop, xp, gold } = standingIn(round);
  // Both buttons share this shape and differ in height, words and colours. They are 67 high and 73
  // apart, which leaves 6 between them.
  const button = (
    y: number,
    words: string,
    glyph: string,
    colours: { stroke: string; fill: string },
    tint: string,
  ) =>
    frame(274, y, 194, 67, { ...colours, radius: 4 }) +
    label(words, 290, y + 40, 19, { fill: '#fff', anchor: 'start' }) +
    emblem(glyph, 434, y + 33, 34, tint);
  // The plates come before what lies on them. Once something has been bought, slot 0 is drawn as
  // nothing, while the other cards keep their places because these depend on the index: slot 1
  // stays at 480 + 201 = 681.
  return [
    plate(264, 919, 1222, 168),
    plate(264, 880, 200, 42),
    label(`Level ${xp.level}`, 280, 908, 20, { fill: '#fff', anchor: 'start', font: 'Oswald' }),
    label(`${xp.current_xp} / ${xp.xp_max}`, 450, 907, 14, { fill: '#9fb3b8', anchor: 'end' }),
    plate(910, 880, 120, 42),
    emblem('two-coins', 948, 901, 22, GOLD),
    label(gold, 984, 909, 22, { fill: GOLD, font: 'Oswald' }),
    button(SHOP.y, 'Buy XP', 'upgrade', { stroke: '#3f87a8', fill: '#10303f' }, '#8fd8f7'),
    button(SHOP.y + 73, 'Refresh', 'cycle', { stroke: BRASS, fill: '#33290f' }, GOLD),
    ...shop.map((slug, slot) => (hasBought && slot === 0 ? '' : shopCard(slug, SHOP.x + slot * SHOP.step))),
  ].join('');
}

function shopCard(slug: string, x: number): string {
  // The cost picks the colour of the frame and of the strip under the picture. The strip appends
  // `59` for opacity, so the colours in `COSTS` must have six digits. Picture and strip, 112 and
  // 28 high, fill the frame of 140.
  const { cost } = championBySlug(slug);
  const { y, width } = SHOP;
  return [
    picture(`champions/thumbnail/set18/${slug}.png`, x, y, width, 112),
    box(x, y + 112, width, 28, `${COSTS[cost]}59`),
    frame(x, y, width, 140, { stroke: COSTS[cost] }),
    label(nameOf(slug), x + 10, y + 132, 16, { fill: '#fff', anchor: 'start' }),
    label(cost, x + width - 10, y + 132, 16, { fill: GOLD, anchor: 'end' }),
  ].join('');
}

/** The choice of an augment, as in round 3-2. */
export function augmentChoice(): string {
  const card = (id: number, name: string, tier: keyof typeof EDGES, words: string) => ({
    picture: `arena-augments-v2/${id}.png`,
    name,
    edge: EDGES[tier],
    words,
  });
  // The three cards match the three centres of `TFT_CARDS` by index. No shift is passed, so they
  // are laid out for a width of 1920.
  return offer(TFT_CARDS, [
    card(101, 'Lucky Purse', 'Silver', 'Find 12 gold now and 2 more after each round.'),
    card(201, 'Fair Odds', 'Gold', 'Every third strike rolls twice and keeps the better.'),
    card(301, 'Tailwind', 'Prismatic', 'Each spell you cast lends your allies 8% haste.'),
  ]);
}

/** The choice of an item, which takes the shop's place. */
export function itemChoice(): string {
  const { x: first, step, width } = ITEM_SLOTS;
  const slots = ITEMS.map((slug, index) => {
    const x = first + index * step;
    return (
      frame(x, 864, width, 214, { fill: '#13222a', radius: 4 }) +
      tile(`game-items/${slug}.png`, x + width / 2 - 32, 878, 64) +
      label(nameOf(slug), x + width / 2, 966, 16)
    );
  });
  // The extra 17 makes the margins equal: the plate starts 16 before the first slot and ends 16
  // after the last, whatever the number of items.
  return plate(first - 16, 850, ITEMS.length * step + 17, 240) + slots.join('');
}
