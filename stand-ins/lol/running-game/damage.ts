/*
 * Derives a participant's damage totals from the chronicle, without keeping any state. Incidents
 * and lane trades give the damage to champions, buildings and monsters, and creeps add to the
 * overall sum. Each sum is then split by a mix of damage types. As everything is computed anew
 * from the time, two moments can be compared by subtracting their totals.
 */
import { clamp } from '@corvantile/corv-shared/common/utils/math';
import type { LiveDamageStats } from '@corvantile/game-lol/live-data/provider-data';
import type { ChampionClass } from '../data-set/champions';
import type { Participant } from '../match/line-up';
import type { Chronicle } from './chronicle';
import type { Incident } from './plots/plot';

type Mix = [physical: number, magic: number, pure: number];

const DEALT: Record<ChampionClass, Mix> = {
  mage: [0.08, 0.86, 0.06],
  marksman: [0.9, 0.06, 0.04],
  fighter: [0.8, 0.08, 0.12],
  tank: [0.35, 0.55, 0.1],
};
const TAKEN: Mix = [0.56, 0.39, 0.05];

/** The damage of a kill is spread over the seconds before it. */
const SECONDS_OF_A_FIGHT = 8;
/** Between the fights, the lanes trade a few blows. */
const SECONDS_BETWEEN_TRADES = 20;

/** A participant's totals from the game's start, in whole points. */
export function damageOf(chronicle: Chronicle, participant: Participant, time: number): LiveDamageStats {
  // Goes through all incidents, not just the past ones, because a fight's damage begins before its
  // kill.
  const summed = (shareOf: (incident: Incident) => number) =>
    chronicle.plot.incidents.reduce((sum, incident) => {
      // Four seconds before the kill half is done, at the kill all of it, and more than eight
      // seconds before it nothing. At level 11 the base is 500 + 1210 = 1710, of which a killer's
      // 0.8 makes 1368.
      const done = clamp(1 + (time - incident.at) / SECONDS_OF_A_FIGHT, 0, 1);
      return sum + done * shareOf(incident) * (500 + 110 * chronicle.levelOf(participant, incident.at));
    }, 0);
  const partIn = ({ killer, assisters }: Incident) =>
    killer === participant ? 0.8 : assisters.includes(participant) ? 0.35 : 0;
  const dealtTo = (kind: Incident['kind']) => summed((one) => (one.kind === kind ? partIn(one) : 0));

  const trades = Math.floor(Math.max(time - 90, 0) / SECONDS_BETWEEN_TRADES);
  // Trades grow heavier with time: at 190 seconds there were 5, worth 5 * 50 = 250 in all.
  const traded = trades * (45 + trades);
  const toChampions = traded + dealtTo('kill');
  const toBuildings = dealtTo('building');
  const toObjectives = toBuildings + 2 * dealtTo('monster');
  const toAll = toChampions + toObjectives + chronicle.creepsOf(participant, time) * 520;
  // A victim takes 1.2 of the base. Killers and assisters take a third of what they deal, from
  // buildings and monsters too.
  const taken =
    0.9 * traded +
    summed((one) => (one.kind === 'kill' && one.victim === participant ? 1.2 : partIn(one) / 3));

  const mix = DEALT[participant.account.champion.class];
  const [all, champions, suffered] = [split(toAll, mix), split(toChampions, mix), split(taken, TAKEN)];
  return {
    physical_damage_dealt_player: all.physical,
    magic_damage_dealt_player: all.magic,
    true_damage_dealt_player: all.pure,
    total_damage_dealt: all.total,
    physical_damage_dealt_to_champions: champions.physical,
    magic_damage_dealt_to_champions: champions.magic,
    true_damage_dealt_to_champions: champions.pure,
    total_damage_dealt_to_champions: champions.total,
    physical_damage_taken: suffered.physical,
    magic_damage_taken: suffered.magic,
    true_damage_taken: suffered.pure,
    total_damage_taken: suffered.total,
    total_damage_dealt_to_buildings: Math.round(toBuildings),
    total_damage_dealt_to_turrets: Math.round(toBuildings),
    total_damage_dealt_to_objectives: Math.round(toObjectives),
    total_damage_self_mitigated: Math.round(taken * 0.45),
    total_heal: Math.round(taken * 0.2),
  };
}

function split(amount: number, mix: Mix) {
  // The total is summed from the rounded parts, so that they always match: 10 points split by
  // `TAKEN` give 6, 4 and 1, hence 11.
  const [physical, magic, pure] = mix.map((share) => Math.round(amount * share)) as Mix;
  return { physical, magic, pure, total: physical + magic + pure };
}
