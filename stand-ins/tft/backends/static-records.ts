/*
 * Turns the data set's champions, items, synergies and augments into the records that the content
 * store answers with. Each exported builder takes one entry and the game set, copies the entry's
 * fields and adds what follows from them. Linked entries, such as a champion's synergies or an
 * item's components, pass through one shared helper that wraps them as content items. Numeric ids
 * are a checksum of the slug shifted right by two bits, so they stay below 2^30 and a renamed slug
 * gets another id.
 */
import { crc32 } from 'node:zlib';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { contentItem } from '../../backends/content-store';
import { count } from '../../backends/invented-figures';
import { ANOMALIES, type Augment, POWER_UPS, type Upgrade } from '../data-set/augments';
import type { Champion, Role } from '../data-set/champions';
import type { Entry } from '../data-set/entry';
import { type Item, type Stat, STATS } from '../data-set/items';
import type { Synergy } from '../data-set/synergies';

// The data set's records in the form of the content store.

export const withId = <Record extends Entry>(record: Record) => ({ ...record, id: crc32(record.slug) >>> 2 });

/**
 * The slug is the outer id, and the numeric one goes into what is wrapped. As the spread comes
 * second, an id in the wrapped result would replace the slug.
 */
function references(records: readonly Entry[], gameSet: GameSet) {
  return records.map((record) => ({ id: record.slug, ...contentItem({ ...withId(record), gameSet }) }));
}

/** The figures of a champion of cost 1 with one star. */
const BASE_STATS: Record<
  Role,
  { health: number; damage: number; armor: number; speed: number; range: number; mana: [number, number] }
> = {
  tank: { health: 650, damage: 45, armor: 40, speed: 0.6, range: 1, mana: [40, 100] },
  fighter: { health: 600, damage: 55, armor: 35, speed: 0.75, range: 1, mana: [0, 60] },
  marksman: { health: 450, damage: 50, armor: 15, speed: 0.75, range: 4, mana: [10, 50] },
  caster: { health: 500, damage: 35, armor: 20, speed: 0.7, range: 4, mana: [20, 70] },
};

/**
 * Growth compounds per star and is rounded once at the end: 650 with growth 1.8 gives 650, 1170
 * and 2106.
 */
function byStars(value: number, growth: number) {
  const at = (stars: number) => Math.round(value * growth ** (stars - 1));
  return [{ level1: at(1), level2: at(2), level3: at(3) }];
}

function statsOf({ role, cost }: Champion) {
  const { health, damage, armor, speed, range, mana } = BASE_STATS[role];
  // Cost 1 adds nothing to the base figures. A tank of cost 3 has step 2, so its health starts
  // from 650 + 200 = 850 and its armor is 40 + 10 = 50, while speed, range and mana stay those of
  // the role.
  const step = cost - 1;
  return {
    health: byStars(health + 100 * step, 1.8),
    damage: byStars(damage + 5 * step, 1.5),
    dps: byStars((damage + 5 * step) * speed, 1.5),
    armor: armor + 5 * step,
    magicResist: armor + 5 * step,
    attackSpeed: speed,
    attackRange: range,
    mana: [{ startValue: mana[0], maxValue: mana[1] }],
  };
}

/** Each champion ranks them in an order of its own. */
function rankedFor({ slug }: Champion, upgrades: readonly Upgrade[]): Upgrade[] {
  // Rotates the list rather than shuffling it: with first = 1, the upgrades a, b, c become b, c,
  // a. The start is drawn from the slug, and each upgrade still occurs once.
  const first = count(`${slug} upgrade`, 0, upgrades.length - 1);
  return [...upgrades.slice(first), ...upgrades.slice(0, first)];
}

/**
 * The index is the champion's place in its list and becomes a hexadecimal id of at least three
 * digits: index 0 gives 001, and index 25 gives 01a.
 */
export function championRecord(champion: Champion, gameSet: GameSet, index: number, cdnUrl: string) {
  const { ability, cost, slug } = champion;
  const tierAt = (stage: string) => 'SABC'[count(`${slug} ${stage}`, 0, 3)];
  const record = {
    ...withId(champion),
    gameSet,
    riotCompositionId: (index + 1).toString(16).padStart(3, '0'),
    isHidden: false,
    synergies: references(champion.synergies, gameSet),
  };
  // A champion without an ability, such as Pip, ends here with identity and synergies alone.
  // Readers of the result must therefore expect stats, items, upgrades and tier to be absent.
  if (!ability) return record;
  const pictured = {
    ...ability,
    icon: `${cdnUrl}/assets/tft/images/champions/abilities/${ability.slug}.png`,
  };
  return {
    ...record,
    ...statsOf(champion),
    abilities: references([pictured], gameSet),
    recommendedItems: references(champion.items, gameSet),
    anomalies: references(rankedFor(champion, ANOMALIES), gameSet),
    powerUps: references(rankedFor(champion, POWER_UPS), gameSet),
    tier: [
      {
        early: cost < 4 ? tierAt('early') : null,
        middle: tierAt('middle'),
        late: tierAt('late'),
        overall: tierAt('overall'),
      },
    ],
  };
}

export function itemRecord(item: Item, gameSet: GameSet) {
  return {
    ...withId(item),
    gameSet,
    riotapiV2: item.riotapi,
    isHidden: false,
    buildsFrom: references(item.buildsFrom, gameSet),
    buildsBy: [],
    category: [],
    synergyBonus: references(item.grants ? [item.grants] : [], gameSet),
    bonusStats: Object.entries(item.stats).map(([slug, value]) => {
      // Object.entries widens the keys to string, hence the cast. An attack-damage of 10 reads
      // +10%, and an armor of 20 reads +20, because its unit is blank.
      const { name, unit } = STATS[slug as Stat];
      return { slug, name, value: `+${value}${unit}` };
    }),
  };
}

export function synergyRecord(synergy: Synergy, gameSet: GameSet) {
  // The unit is needed from the first bonus on, so the bonuses must be listed from the lowest
  // threshold up. A synergy that summons nothing gets an empty list.
  const { summons, bonuses } = synergy;
  return {
    ...synergy,
    gameSet,
    canBeChosen: false,
    summonedUnits: summons
      ? [{ unit: references([summons], gameSet), needed: bonuses[0]?.needed, count: 1 }]
      : [],
  };
}

export function augmentRecord(augment: Augment, gameSet: GameSet) {
  // The description serves a second time as the hextech bonus and may be null in both places. An
  // unset build-around flag becomes false.
  return {
    ...augment,
    gameSet,
    hextechBonus: augment.description,
    isHidden: false,
    isBuildAround: augment.isBuildAround ?? false,
    statsTier: augment.performance,
    type: [augment.type],
  };
}
