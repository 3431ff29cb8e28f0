/*
 * Rewrites the records of the data set into the shape the content store serves. The functions are
 * independent of one another except that a champion record embeds its abilities, and references
 * are wrapped by `contentItem`. Numbers the data set lacks, such as costs and ranges, are drawn
 * from the slug. Missing data mostly becomes an empty list or stays empty, so a sparse champion
 * still yields a record.
 */
import { contentItem } from '../../backends/content-store';
import { count } from '../../backends/invented-figures';
import type { Build } from '../data-set/builds';
import type { Ability, Champion } from '../data-set/champions';
import { combosOf } from '../data-set/guides';
import type { Item } from '../data-set/items';
import { spellsOfRole } from '../data-set/players';
import type { Rune } from '../data-set/runes';
import type { Spell } from '../data-set/spells';
import { PATCH } from './figures';

// The data set's records in the form of the content store.

/** A reference to a record that is no more than its name, such as a type. */
export const named = (slug: string, more?: object) =>
  contentItem({ slug, name: slug[0]!.toUpperCase() + slug.slice(1), ...more });

/**
 * Built at load, so it must stand below `named`. Champions, combos and the expert guide refer to
 * these same two objects, and a change to one of them would show in all three.
 */
export const DIFFICULTIES = {
  easy: named('easy', { color: '#1dc49b', level: 1, index: 1 }),
  hard: named('hard', { color: '#f2608f', level: 3, index: 3 }),
};

/**
 * Needs an entry for each class a champion can have, since `championRecord` looks it up by class.
 */
const MAGIC_PERCENT = { mage: 92, tank: 55, fighter: 14, marksman: 6 };

export function abilityRecord({ slug, key, name }: Ability) {
  // Writes one value per rank, three for `R` and five for other keys. `byRank(120, -20)` on `R`
  // gives `120/100/80`, and `byRank(70, 35)` on another key gives `70/105/140/175/210`.
  const byRank = (first: number, step: number) =>
    Array.from({ length: key === 'R' ? 3 : 5 }, (_, rank) => first + rank * step).join('/');
  // Basic cooldowns are drawn from 8 up and lose 1 a rank, so the fifth rank is still at least 4.
  // A drawn cost of 4 gives `40/45/50/55/60`.
  const stats = {
    cooldown: key === 'R' ? byRank(120, -20) : byRank(count(slug, 8, 16), -1),
    cost: byRank(10 * count(`${slug} cost`, 4, 8), 5),
    range: String(50 * count(`${slug} range`, 6, 20)),
  };
  // A passive has neither ranks nor a cost to show, so its stats and its `ddragonDescription` are
  // left empty.
  const isPassive = key === 'PASSIVE';
  return {
    slug,
    name,
    activationKey: key,
    ddragonDescription: isPassive
      ? ''
      : `${name} deals <magicDamage>${byRank(70, 35)} damage</magicDamage>.<br>Enemies who are hit are slowed for a moment.`,
    description: `${name} grows stronger with every fight.`,
    stats: isPassive ? [] : Object.entries(stats).map(([stat, value]) => ({ slug: stat, value })),
    customStats: [],
  };
}

export function championRecord(champion: Champion) {
  const { riotId, slug, name, title, powerSpikes } = champion;
  // A champion without power spikes gets no percentage either: the empty value passes through to
  // `damageType` and `playStyle`.
  const magicPercent = powerSpikes && MAGIC_PERCENT[champion.class];
  // `lore` needs the title and stays empty without it. Tanks are the easy class with low damage;
  // the other classes are all marked hard.
  return {
    riotId,
    slug,
    name,
    title,
    lore: title && `Few who meet ${name}, ${title}, wish to do so again.`,
    tags: [champion.class],
    type: [named(champion.class)],
    abilities: champion.abilities.map((ability) => contentItem(abilityRecord(ability))),
    difficulty: [champion.class === 'tank' ? DIFFICULTIES.easy : DIFFICULTIES.hard],
    customDifficulty: [],
    powerSpikes: powerSpikes ? [powerSpikes] : [],
    damage: champion.class === 'tank' ? 1 : 3,
    damageType: magicPercent,
    playStyle: magicPercent,
  };
}

export function comboRecords(champion: Champion) {
  // Each step of a combo is wrapped in an object under `items`, since the record holds a list of
  // steps and not a list of lists.
  return combosOf(champion).map(({ slug, difficulty, description, sequence }) => ({
    slug,
    championSlug: champion.slug,
    difficulty: [DIFFICULTIES[difficulty]],
    shortDescription: description,
    sequence: sequence.map((items) => ({ items })),
    tags: [difficulty === 'easy' ? 'basic' : 'all-in'],
  }));
}

export function gamePlanRecords({ slug, roles, powerSpikes }: Champion) {
  // Strength runs from 1, the best, to 3: 1 gives `GOOD` and the advice to fight, 2 gives `OK`, 3
  // gives `POOR`. Without power spikes the list is empty, but the roles still get their plans.
  const gameStages = Object.entries(powerSpikes ?? {}).map(([gameStage, strength]) => ({
    gameStage,
    powerSpike: ['GOOD', 'OK', 'POOR'][strength - 1],
    gamePlan: [strength === 1 ? 'Look for fights.' : 'Farm, and fight only beside your team.'],
    powerSpikeDescription: [`Much depends on {{championSpells.${slug}-q}}.`],
  }));
  // The roles of a champion share one `gameStages` array, so it must not be changed for a single
  // role.
  return roles.map((role) => ({
    championSlug: slug,
    role,
    strengths: [`{{championSpells.${slug}-r}} can decide a fight.`],
    weaknesses: [`Is easily caught without {{championSpells.${slug}-e}}.`],
    gameStages,
  }));
}

export function customBuildRecord({ slug, roles: [role] }: Champion, { runes, items, skillOrder }: Build) {
  // Turns bare ids into references that carry nothing but the `riotId`.
  const references = (ids: number[]) => ids.map((riotId) => contentItem({ riotId }));
  // Skills are numbered from 1, hence the shift: 1, 3, 2 becomes Q, E, W. The perks carry their
  // ids under both `IDs`, from the spread, and `iDs`. Spells follow the champion's first role.
  return {
    slug: `${slug}-editors-choice`,
    name: "Editor's choice",
    champion: slug,
    role,
    patch: PATCH,
    spells: references(spellsOfRole(role)),
    skillOrder: skillOrder.map((index) => 'QWER'[index - 1]),
    perks: [{ ...runes, iDs: runes.IDs }],
    items: Object.entries(items).map(([type, ids]) => ({ type, items: references(ids) })),
  };
}

export function itemRecord({ riotId, name, type, cost, depth, buildsFrom, effect }: Item) {
  const advice = { mainItemTag: 'Power', situationalDescription: `Buy ${name} when you are ahead.` };
  // Spreading `false` adds no fields, so just legendary items carry the advice. An empty
  // `buildsFrom` is told as null.
  return {
    riotId,
    name,
    cost,
    depth,
    type: [named(type)],
    buildsFrom: buildsFrom.length > 0 ? buildsFrom : null,
    effectDescription: effect,
    ...(type === 'legendary' && advice),
  };
}

export function runeRecord({ riotId, slug, name, description }: Rune) {
  // The data set has one description for a rune, and it serves as the short and the long text.
  return {
    riotId,
    slug,
    name,
    shortDescription: description,
    longDescription: description,
    matchResultStatsLabels: ['Times used'],
  };
}

export function spellRecord({ riotId, slug, name, description, cooldown }: Spell) {
  const stats = [{ slug: 'cooldown', name: 'Cooldown', value: cooldown }];
  // Both ids must stay in the record: `spellContents` searches by `riotId` first and then by
  // `slug`.
  return { riotId, slug, name, description, tooltip: description, stats };
}
