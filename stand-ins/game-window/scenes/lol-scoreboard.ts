/*
 * Builds the scoreboard as one string of SVG shapes, from the state of the match at the given
 * time. The listed players are cut into two halves of equal length, and each player becomes a row
 * that is placed from its column and its index. A row reads its numbers from the player's standing
 * at that time, so the same match gives another board as time goes on.
 */
import type { Participant } from '../../lol/match/line-up';
import { listedPlayers } from '../../lol/match/quirks';
import { nameInGame } from '../../lol/running-game/live-events';
import { isTrinket } from '../../lol/running-game/purchases';
import type { LolMoment } from './lol-moment';
import { portrait, spellTile } from './lol-shapes';
import { BLUE, box, frame, GOLD, label, plate, RED, tile } from './shapes';

const TOP = 240;
const ROW = 66;
const COLUMN = 500;
const LONGEST_NAME = 18;

/** What the game shows while Tab is held: the player's team on the left, and in Arena half of the pairs. */
export function lolScoreboard(moment: LolMoment): string {
  const players = listedPlayers(moment.game.match, moment.time);
  // This needs an even number of players. Ten give five rows and a plate 5 * 66 + 20 = 350 high.
  const rows = players.length / 2;
  const columns = [players.slice(0, rows), players.slice(rows)];
  // The two columns meet in the middle of the window: at a width of 1920 they start at 460 and
  // 960.
  const left = moment.width / 2 - COLUMN;
  return [
    plate(left - 10, TOP, 2 * COLUMN + 20, rows * ROW + 20),
    ...columns.flatMap((column, side) =>
      column.map((player, row) => line(moment, player, left + side * COLUMN, TOP + 10 + row * ROW)),
    ),
  ].join('');
}

function line({ game, time }: LolMoment, player: Participant, x: number, y: number): string {
  const standing = game.standingOf(player, time);
  const { kills, deaths, assists, minions, monsters, items } = standing;
  const { match } = game;
  const name = nameInGame(game, player);
  const left = { anchor: 'start' };
  // Later shapes cover earlier ones, so the row's background comes first. The gold frame depends
  // on `player` being the same object as `match.player`, not a copy. Trinkets are moved behind the
  // other items, and slots are numbered after that, so no gap is left. With seven items the last
  // tile ends at x + 302, short of the score centred at x + 376.
  return [
    box(x + 3, y + 2, COLUMN - 6, ROW - 4, '#ffffff0a', 4),
    player === match.player ? frame(x + 3, y + 2, COLUMN - 6, ROW - 4, { stroke: GOLD, radius: 4 }) : '',
    portrait(
      player.account.champion.slug,
      x + 38,
      y + 32,
      24,
      player.team === match.player.team ? BLUE : RED,
      standing,
    ),
    spellTile(player.spell1Id, x + 72, y + 10, 22),
    spellTile(player.spell2Id, x + 72, y + 34, 22),
    label(name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME)}…` : name, x + 102, y + 23, 14, left),
    ...[...items.filter((item) => !isTrinket(item)), ...items.filter(isTrinket)].map((item, slot) =>
      tile(`game-items/${item.riotId}.png`, x + 102 + slot * 29, y + 30, 26),
    ),
    label(`${kills} / ${deaths} / ${assists}`, x + 376, y + 39, 17),
    label(minions + monsters, x + 460, y + 39, 17),
  ].join('');
}
