import { SPELLS } from '../../lol/data-set/spells';
import type { Standing } from '../../lol/running-game/chronicle';
import { face, label, NIGHT, tile } from './shapes';

/** A champion with its level; while it is dead, dark and with the seconds that are left. */
export function portrait(
  slug: string,
  x: number,
  y: number,
  radius: number,
  ring: string,
  { level, secondsToRespawn }: Pick<Standing, 'level' | 'secondsToRespawn'>,
): string {
  const badge = Math.max(10, radius * 0.3);
  const [left, low] = [x + radius * 0.7, y + radius * 0.75];
  const death = `<circle cx="${x}" cy="${y}" r="${radius}" fill="${NIGHT}c0"/>${label(Math.ceil(secondsToRespawn), x, y + radius * 0.3, radius * 0.9, { fill: '#fff' })}`;
  return `${face(slug, x, y, radius, ring)}${secondsToRespawn > 0 ? death : ''}
    <circle cx="${left}" cy="${low}" r="${badge}" fill="${NIGHT}" stroke="${ring}" stroke-width="1.5"/>${label(level, left, low + badge * 0.4, badge * 1.2)}`;
}

/** A summoner spell, by its number. */
export const spellTile = (id: number, x: number, y: number, size: number): string =>
  tile(`summoner-spells/${SPELLS.find(({ riotId }) => riotId === id)!.slug}.png`, x, y, size);
