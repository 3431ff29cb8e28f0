import {
  genSynergyLevelByColor,
  mapSynergyColorToTFTProfileSynergyStyle,
} from '@corvantile/game-tft/format/colors';
import { GameMapSlotsInRow, type GameSet, GameSetsWithPowerUps } from '@corvantile/game-tft/types/game-set';
import type { Champion, Role } from '../data-set/champions';
import type { Item } from '../data-set/items';

// What follows from a team of champions: its traits, its items and its places on the board.

type Team = readonly Champion[];

/** The strongest first. One that has reached no bonus is listed too, without a style. */
export function traitsOf(team: Team) {
  const members = Map.groupBy(
    team.flatMap(({ synergies }) => synergies),
    (synergy) => synergy,
  );
  return [...members]
    .map(([{ slug, bonuses, summons }, { length: numUnits }]) => {
      const reached = bonuses.filter(({ needed }) => needed <= numUnits);
      const color = reached.at(-1)?.color;
      return {
        slug,
        numUnits,
        style: mapSynergyColorToTFTProfileSynergyStyle(color),
        tierCurrent: reached.length,
        tierTotal: bonuses.length,
        level: genSynergyLevelByColor(color),
        summons: color && summons,
      };
    })
    .toSorted((a, b) => b.level - a.level || b.numUnits - a.numUnits);
}

/** How many items the first champions of a team hold. */
const ITEMS_HELD = { early: [1, 1], mid: [2, 2], late: [3, 3, 2] };
export type GameStage = keyof typeof ITEMS_HELD;

export function itemsOf(team: Team, index: number, stage: GameStage = 'late'): Item[] {
  return team[index]!.items.slice(0, ITEMS_HELD[stage][index] ?? 0);
}

/** Only a cheap champion turns up often enough for three stars, and it takes the whole match. */
export function starsOf({ cost }: Champion, index: number, stage: GameStage = 'late'): number {
  if (stage === 'late' && index === 0 && cost <= 3) return 3;
  return stage === 'early' || cost === 5 ? 1 : 2;
}

/** Row 0 faces the enemy. Tanks fill theirs from the middle, and the back row fills from the corners. */
const PLACES: Record<Role, { row: number; columns: number[] }> = {
  tank: { row: 0, columns: [3, 2, 4, 1, 5] },
  fighter: { row: 1, columns: [1, 4, 2, 5, 0, 3, 6] },
  marksman: { row: 3, columns: [6, 5, 4, 3] },
  caster: { row: 3, columns: [0, 1, 2, 3, 4] },
};

const SUMMON_HEX = 1;

export function formationOf(team: Team, set: GameSet, stage: GameStage = 'late') {
  const hasPowerUps = GameSetsWithPowerUps.includes(set);
  const champions = team.map((champion, index) => {
    const { row, columns } = PLACES[champion.role];
    const rank = team.slice(0, index).filter(({ role }) => role === champion.role).length;
    const isUpgraded = stage === 'late' && index < 2;
    return {
      coordinates: row * GameMapSlotsInRow + columns[rank]! + 1,
      champion: {
        champion,
        level: starsOf(champion, index, stage),
        items: itemsOf(team, index, stage),
        hasAnomaly: isUpgraded && !hasPowerUps,
        hasPowerUp: isUpgraded && hasPowerUps,
      },
    };
  });
  const summons = traitsOf(team).flatMap(({ summons: unit }) =>
    unit ? [{ coordinates: SUMMON_HEX, summon: { slug: unit.slug, items: [] } }] : [],
  );
  return { positions: [...champions, ...summons], coreChampions: champions.slice(0, 2) };
}

/** Who could join a team: those that share the most synergies with it first. */
export function substitutesFor(team: Team, champions: Team): Champion[] {
  const synergies = team.flatMap((member) => member.synergies);
  const fit = (champion: Champion) =>
    synergies.filter((synergy) => champion.synergies.includes(synergy)).length;
  return champions
    .filter((champion) => champion.ability && !team.some(({ ability }) => ability === champion.ability))
    .toSorted((a, b) => fit(b) - fit(a));
}
