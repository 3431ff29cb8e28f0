/*
 * Paints LoL's interface as SVG text for one moment of a match. `lolHud` takes the player's
 * standing at that time from the chronicle and hands it to the parts, so that they agree with each
 * other. The champion bar and the bag use fixed coordinates for the full-size HUD and are scaled
 * together around the middle of the lower edge; the score keeps its size and hangs on the right
 * edge, wherever the window's width puts it.
 */
import { repeat } from '../../art/svg';
import { clockOf } from '../../lol/match/script';
import type { Standing } from '../../lol/running-game/chronicle';
import { isTrinket } from '../../lol/running-game/purchases';
import { lolMap } from './lol-map';
import type { LolMoment } from './lol-moment';
import { lolOffer } from './lol-offer';
import { lolScoreboard } from './lol-scoreboard';
import { portrait, spellTile } from './lol-shapes';
import {
  BLUE,
  box,
  BRASS,
  emblem,
  frame,
  gauge,
  GOLD,
  HEIGHT,
  label,
  NIGHT,
  plate,
  RED,
  tile,
  WIDTH,
} from './shapes';

/** The boxes that level an ability up, at HUD scale 1. The overlay's skill highlighter points at them. */
const LEVEL_UP = { x: 732, y: 894, size: 52, step: 66 };
/**
 * In the order of `ranks`: a key's index here finds its rank there.
 */
const KEYS = ['Q', 'W', 'E', 'R'];
/** The levels from which the ultimate can have its next rank. */
const ULTIMATE_LEVELS = [6, 11, 16];

/** All that the game draws over its world. */
export function lolHud(moment: LolMoment): string {
  const { game, time, width, hudScale } = moment;
  const standing = game.standingOf(game.match.player, time);
  // The smallest HUD has two thirds of the largest one's size, and both stand in the middle of the lower edge.
  const place = `translate(${width / 2} ${HEIGHT}) scale(${(2 + hudScale) / 3}) translate(${-WIDTH / 2} ${-HEIGHT})`;
  // Later shapes cover earlier ones, so the open scoreboard must come last.
  return [
    lolOffer(moment),
    `<g transform="${place}">${championBar(moment, standing)}${bag(standing)}</g>`,
    `<g transform="translate(${width - 380})">${score(moment, standing)}</g>`,
    lolMap(moment),
    moment.isScoreboardOpen ? lolScoreboard(moment) : '',
  ].join('');
}

function championBar({ game }: LolMoment, standing: Standing): string {
  const { account, spell1Id, spell2Id } = game.match.player;
  const { maxHealth } = standing;
  // A dead champion shows an empty bar and `0` before the unchanged maximum.
  const health = standing.secondsToRespawn > 0 ? 0 : maxHealth;
  return [
    plate(660, 950, 452, 136),
    portrait(account.champion.slug, 620, 1018, 52, BRASS, standing),
    tile(`champions/abilities/${account.champion.slug}-p.png`, 683, 960, 40),
    ...KEYS.map((key, index) => ability(account.champion.slug, key, index, standing)),
    spellTile(spell1Id, 1004, 960, 44),
    spellTile(spell2Id, 1054, 960, 44),
    gauge(683, 1026, 415, 20, health / maxHealth, '#35a34c'),
    label(`${health} / ${maxHealth}`, 890, 1041, 13, { fill: '#fff' }),
    gauge(683, 1050, 415, 20, 1, '#2f78cf'),
  ].join('');
}

function ability(slug: string, key: string, index: number, { level, ranks }: Standing): string {
  const { y, size } = LEVEL_UP;
  // The box and the ability's tile share this x and so stay in one column. E, at index 2, starts
  // at 732 + 2 * 66 = 864.
  const x = LEVEL_UP.x + index * LEVEL_UP.step;
  const rank = ranks[index]!;
  // The ultimate may have one rank for each level reached in the list: two at level 11, none at
  // level 5. The others may have half the level, rounded up, and at most five: two at level 3,
  // five from level 9.
  const ranksAllowed =
    key === 'R' ? ULTIMATE_LEVELS.filter((one) => one <= level).length : Math.min(5, Math.ceil(level / 2));
  // Each level gives one point, so fewer ranks than levels means one is unspent. At level 6 with
  // ranks 3, 1, 1 and 0, W, E and R get a box, but Q doesn't, as it already has the three that the
  // level allows.
  const hasPoint = ranks.reduce((sum, one) => sum + one) < level;
  return [
    hasPoint && rank < ranksAllowed
      ? frame(x, y, size, size, { stroke: '#e2c06a', fill: '#2b2412', radius: 4 }) +
        `<path d="M${x + 26} ${y + 13}v26m-13-13h26" stroke="#f4d98a" stroke-width="6"/>`
      : '',
    tile(`champions/abilities/${slug}-${key.toLowerCase()}.png`, x, 960, size),
    rank === 0 ? box(x, 960, size, size, `${NIGHT}b0`) : '',
    box(x, 998, 16, 16, NIGHT),
    label(key, x + 8, 1011, 12),
    repeat(rank, (point) => box(x + 3 + point * 10, 1016, 7, 5, GOLD)),
  ].join('');
}

/** Two rows of three items, with the trinket beside the upper one. */
function bag({ items, currentGold }: Standing): string {
  // Without the trinkets, which would otherwise take up one of the six places and push the items
  // after them along.
  const carried = items.filter((item) => !isTrinket(item));
  const slots = repeat(7, (slot) => {
    const item = slot === 6 ? items.find(isTrinket) : carried[slot];
    // Slot 4 is in the second column of the second row, at 1128 + 44 = 1172 and 972 + 42 = 1014.
    // Slot 6 is the trinket's.
    const [x, y] = slot === 6 ? [1266, 972] : [1128 + (slot % 3) * 44, 972 + Math.floor(slot / 3) * 42];
    // A slot with no item is painted as an empty frame, so the bag keeps its shape.
    return item
      ? tile(`game-items/${item.riotId}.png`, x, y, 40)
      : frame(x, y, 40, 40, { stroke: '#3a3626', fill: '#070b0e' });
  });
  const gold = label(Math.floor(currentGold), 1220, 1073, 16, { fill: GOLD });
  return plate(1116, 962, 202, 124) + slots + emblem('two-coins', 1180, 1067, 16, GOLD) + gold;
}

/** Both teams' kills, where there are two teams, and the player's own figures beside the clock. */
function score({ game, time }: LolMoment, { kills, deaths, assists, minions, monsters }: Standing): string {
  const { mode, player } = game.match;
  // Whatever the player's team didn't kill is counted for the other side, which is right only with
  // two teams. Hence the check below: teams of five need exactly ten players for the duel to be
  // shown.
  const allKills = game.killsUntil(time);
  const own = allKills.filter(({ killer }) => killer.team === player.team).length;
  const duel = [
    label(own, 36, 23, 17, { fill: BLUE }),
    label('vs', 64, 23, 13),
    label(allKills.length - own, 92, 23, 17, { fill: RED }),
  ];
  // The plate starts 6 above the window and, at 386 wide from 380 before the right edge, ends 6
  // beyond it, so only its left and lower edges are seen.
  return [
    plate(0, -6, 386, 40),
    ...(mode.playerCount === 2 * mode.teamSize ? duel : []),
    label(`${kills} / ${deaths} / ${assists}`, 164, 23, 16),
    emblem('swordman', 226, 17, 18, '#e9e2cc'),
    label(minions + monsters, 254, 23, 16),
    label(clockOf(time), 336, 23, 16),
  ].join('');
}
