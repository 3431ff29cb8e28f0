import { repeat } from '../../art/svg';
import { ItemId } from '../../lol/data-set/items';
import { PLAYERS } from '../../lol/data-set/players';
import {
  BLUE,
  box,
  BRASS,
  emblem,
  face,
  frame,
  gauge,
  GOLD,
  label,
  NIGHT,
  plate,
  RED,
  tile,
  WIDTH,
} from './shapes';

/** The boxes that level an ability up, at HUD scale 1. The overlay's skill highlighter points at them. */
const LEVEL_UP = { x: 732, y: 894, size: 52, step: 66 };
const MINIMAP_SIZE = 284;
/** Where the ten champions stand on the minimap. */
const SPOTS = [
  [44, 70],
  [90, 150],
  [132, 148],
  [206, 240],
  [186, 244],
  [70, 42],
  [190, 120],
  [160, 118],
  [240, 200],
  [244, 176],
] as const;
const BAG = [ItemId.GRIMOIRE, ItemId.BOOTS, ItemId.ASH_ROD, ItemId.TRINKET, ItemId.CONTROL_WARD];

export function lolHud({ isMinimapLeft = false } = {}): string {
  return championBar() + bag() + score() + minimap(isMinimapLeft ? 0 : WIDTH - MINIMAP_SIZE);
}

function championBar(): string {
  return [
    plate(660, 950, 452, 136),
    face('ysolde', 620, 1018, 52, BRASS),
    `<circle cx="654" cy="1058" r="15" fill="${NIGHT}" stroke="${BRASS}" stroke-width="2"/>`,
    label(9, 654, 1064, 16),
    tile('champions/abilities/ysolde-p.png', 683, 960, 40),
    ...['Q', 'W', 'E', 'R'].map(ability),
    tile('summoner-spells/SummonerFlash.png', 1004, 960, 44),
    tile('summoner-spells/SummonerDot.png', 1054, 960, 44),
    gauge(683, 1026, 415, 20, 0.78, '#35a34c'),
    label('1014 / 1300', 890, 1041, 13, { fill: '#fff' }),
    gauge(683, 1050, 415, 20, 0.6, '#2f78cf'),
    label('432 / 720', 890, 1065, 13, { fill: '#fff' }),
  ].join('');
}

function ability(key: string, index: number): string {
  const { y, size } = LEVEL_UP;
  const x = LEVEL_UP.x + index * LEVEL_UP.step;
  return [
    frame(x, y, size, size, { stroke: '#e2c06a', fill: '#2b2412', radius: 4 }),
    `<path d="M${x + 26} ${y + 13}v26m-13-13h26" stroke="#f4d98a" stroke-width="6"/>`,
    tile(`champions/abilities/ysolde-${key.toLowerCase()}.png`, x, 960, size),
    box(x, 998, 16, 16, NIGHT),
    label(key, x + 8, 1011, 12),
  ].join('');
}

function bag(): string {
  const slots = repeat(8, (slot) => {
    const [x, y, item] = [1128 + (slot % 4) * 44, 972 + Math.floor(slot / 4) * 42, BAG[slot]];
    return item
      ? tile(`game-items/${item}.png`, x, y, 40)
      : frame(x, y, 40, 40, { stroke: '#3a3626', fill: '#070b0e' });
  });
  const gold = emblem('two-coins', 1186, 1067, 16, GOLD) + label('1 480', 1220, 1073, 16, { fill: GOLD });
  return plate(1116, 962, 196, 124) + slots + gold;
}

function score(): string {
  return [
    plate(1600, -6, 326, 40),
    label(12, 1640, 23, 17, { fill: BLUE }),
    label('vs', 1666, 23, 13),
    label(9, 1688, 23, 17, { fill: RED }),
    label('4 / 1 / 5', 1762, 23, 16),
    label('14:32', 1876, 23, 16),
  ].join('');
}

function minimap(x: number): string {
  const champions = SPOTS.map(([left, top], index) =>
    face(PLAYERS[index]!.champion.slug, left, top, 12, index < 5 ? BLUE : RED),
  );
  return `<g transform="translate(${x} 796)">${plate(0, 0, MINIMAP_SIZE, MINIMAP_SIZE)}${box(10, 10, 264, 264, '#1b3526')}
    <path d="M22 22C110 90 170 190 262 262" stroke="#246b80" stroke-width="20" fill="none"/>
    <path d="M36 248V60Q36 36 60 36H248V224Q248 248 224 248zL248 36" fill="none" stroke="#857a55" stroke-width="12" stroke-linejoin="round"/>
    <path d="M10 204A70 70 0 0 1 80 274H10z" fill="#27597d"/><path d="M204 10A70 70 0 0 0 274 80V10z" fill="#7d3138"/>
    ${champions.join('')}<rect x="104" y="112" width="80" height="46" fill="none" stroke="#fff" stroke-width="1.5"/></g>`;
}
