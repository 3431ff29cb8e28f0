/*
 * Works out what the provider has to say about a stretch of a game, purely from the chronicle and
 * two times. States are computed at both ends and told if they differ, damage is told as the
 * difference of two totals, and chat and augments are told if their moment lies within the
 * stretch. Nothing is remembered here, so the caller must pass the last `now` as the next `since`.
 */
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import type { GepInfoUpdate } from '@corvantile/corv-shared/desktop/events/game-events';
import { type JungleCamp, OwLiveGameFeatures as Feature } from '@corvantile/game-lol/live-data/provider-data';
import type { Chronicle } from './chronicle';
import { damageOf } from './damage';

export type Report = Omit<GepInfoUpdate, 'gameId'>;

const RIFT = 11;
/**
 * The position in this list becomes the number in the report's key and also sets the camp's
 * timing, so reordering changes both. West takes 0 to 5, East 6 to 11.
 */
const CAMPS = ['West', 'East'].flatMap((side) =>
  ['Blue', 'Gromp', 'Wolves', 'Raptors', 'Red', 'Krugs'].map((camp) => `${camp} ${side}`),
);

/** What the provider tells of the time after `since`. Without one, it tells how things stand. */
export function reportsOf(chronicle: Chronicle, since: number | undefined, now: number): Report[] {
  // Left empty on the first call, so that each state counts as new. Only the two ends are
  // compared: a camp that is slain and back in between isn't told.
  const before = new Map(
    since === undefined ? [] : statesOf(chronicle, since).map(({ key, value }) => [key, value]),
  );
  // The start is excluded and the end included, so adjoining stretches tell a moment once.
  return [
    ...statesOf(chronicle, now).filter(({ key, value }) => before.get(key) !== value),
    ...damageReports(chronicle, since ?? 0, now),
    ...momentsOf(chronicle).flatMap(([at, report]) => (at > (since ?? 0) && at <= now ? report : [])),
  ];
}

/** Values that are told again when they change. */
function statesOf(chronicle: Chronicle, time: number): Report[] {
  const { player, mode } = chronicle.match;
  const { minions, monsters } = chronicle.standingOf(player, time);
  const creeps = { feature: Feature.MINIONS, category: 'game_info' };
  const camps = mode.queue.mapId === RIFT ? CAMPS : [];
  return [
    { ...creeps, key: 'minionKills', value: String(minions) },
    { ...creeps, key: 'neutralMinionKills', value: String(monsters) },
    ...camps.map((name, index) => ({
      feature: Feature.JUNGLE_CAMPS,
      category: Feature.JUNGLE_CAMPS,
      key: `jungle_camps_${index}`,
      value: JSON.stringify(campAt(name, index, time)),
    })),
  ];
}

/** Each jungler clears the own side in rounds, and a camp is back 135 seconds after it was slain. */
function campAt(name: string, index: number, time: number): JungleCamp {
  const firstSlain = 105 + (index % 6) * 20;
  // Camp 0 is up from 90, slain at 105, back at 240 and slain again at 375, one round of 270
  // seconds later.
  const alive = time >= 90 && (time < firstSlain || (time - firstSlain) % 270 >= 135);
  return { name, alive, vision: name.endsWith('West'), icon_status: alive ? '0' : '1' };
}

/** Each amount is what was added since the last one. */
function damageReports(chronicle: Chronicle, since: number, now: number): Report[] {
  const { player } = chronicle.match;
  const [before, after] = [damageOf(chronicle, player, since), damageOf(chronicle, player, now)];
  return objectKeys(after).flatMap((key) => {
    // Totals of 1200 before and 1500 after give "300"; an unchanged total gives no report.
    const added = after[key]! - before[key]!;
    const feature = key.includes('heal') ? Feature.HEAL : Feature.DAMAGE;
    return added > 0 ? { feature, category: feature, key, value: String(added) } : [];
  });
}

function momentsOf({ plot }: Chronicle): [at: number, Report][] {
  const augments = { feature: Feature.AUGMENTS, category: 'me' };
  return [
    ...plot.chat.map(([at, value]): [number, Report] => [
      at,
      { feature: Feature.CHAT, category: Feature.CHAT, key: 'chat', value },
    ]),
    ...plot.offers.flatMap(({ at, names, pickedAt, picked }): [number, Report][] => {
      const offer = Object.fromEntries(names.map((name, index) => [`augment_${index + 1}`, { name }]));
      return [
        [at, { ...augments, key: 'augments', value: JSON.stringify(offer) }],
        [pickedAt, { ...augments, key: 'picked_augment', value: picked }],
      ];
    }),
  ];
}
