/*
 * Paints the minimap in a lower corner, with a row of the allies' portraits over it. The map's
 * champions have fixed places by seat, whatever the time; time only decides who is dead. The dead
 * vanish from the map, while a dead ally keeps a portrait, with an empty health bar.
 */
import type { LolMoment } from './lol-moment';
import { portrait } from './lol-shapes';
import { BLUE, box, face, gauge, GREEN, HEIGHT, plate, RED } from './shapes';

const SIZE = 284;
/** Where the champions stand, by their seats. */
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

/** The minimap, with the player's allies above it. */
export function lolMap({ game, time, width, isMinimapLeft }: LolMoment): string {
  const { participants, player } = game.match;
  // A spot's index is the seat in `participants`, so the match must have at least ten; any beyond
  // the tenth get no place on the map.
  const champions = SPOTS.flatMap(([x, y], seat) => {
    const one = participants[seat]!;
    const ring = one.team === player.team ? BLUE : RED;
    return game.secondsToRespawn(one, time) > 0 ? [] : face(one.account.champion.slug, x, y, 12, ring);
  });
  const allies = participants
    .filter((one) => one.team === player.team && one !== player)
    .map((ally, index) => {
      // The index counts only the allies left by the filter, so the player's own seat leaves no
      // gap: four allies stand at 36, 107, 178 and 249.
      const standing = game.standingOf(ally, time);
      const x = 36 + index * 71;
      return (
        portrait(ally.account.champion.slug, x, -50, 25, BLUE, standing) +
        gauge(x - 26, -16, 52, 8, standing.secondsToRespawn > 0 ? 0 : 1, GREEN)
      );
    });
  // Everything inside is relative to the map's upper left corner, which is why the allies have
  // negative heights. In a window 1920 wide, a map on the right starts at 1920 - 284 = 1636.
  return `<g transform="translate(${isMinimapLeft ? 0 : width - SIZE} ${HEIGHT - SIZE})">
    ${allies.join('')}${plate(0, 0, SIZE, SIZE)}${box(10, 10, 264, 264, '#1b3526')}
    <path d="M22 22C110 90 170 190 262 262" stroke="#246b80" stroke-width="20" fill="none"/>
    <path d="M36 248V60Q36 36 60 36H248V224Q248 248 224 248zL248 36" fill="none" stroke="#857a55" stroke-width="12" stroke-linejoin="round"/>
    <path d="M10 204A70 70 0 0 1 80 274H10z" fill="#27597d"/><path d="M204 10A70 70 0 0 0 274 80V10z" fill="#7d3138"/>
    ${champions.join('')}<rect x="104" y="112" width="80" height="46" fill="none" stroke="#fff" stroke-width="1.5"/></g>`;
}
