/*
 * Reads a match's final state out of its chronicle: figures, items, augments, teams and incidents,
 * all taken at the match's full length. The end screen and the match details both draw on it,
 * while the timeline shares the ids and the incidents. Names in capitals follow the end screen,
 * and those that begin in lower case are passed on to the match details under the same name.
 * Nothing is stored, so each call works the values out again.
 */
import { AUGMENTS } from '../data-set/augments';
import type { Participant } from '../match/line-up';
import type { Chronicle } from '../running-game/chronicle';
import { damageOf } from '../running-game/damage';
import type { Incident, Razing } from '../running-game/plots/plot';

/**
 * Cell 0 becomes participant 1, which leaves 0 free to mean nobody, as in a timeline event without
 * a victim.
 */
export const participantIdOf = ({ cellId }: Participant) => cellId + 1;

/** Arena's pairs are spread over the same two ids. */
export const teamIdOf = ({ team }: Participant) => (team % 2 === 0 ? 100 : 200);

export const isKill = ({ kind }: Incident) => kind === 'kill';
/**
 * Nexus turrets count as turrets too; only an inhibitor is left out.
 */
export const isTurret = (one: Incident): one is Razing =>
  one.kind === 'building' && one.building !== 'inhibitor';
export const isInhibitor = (one: Incident) => one.kind === 'building' && one.building === 'inhibitor';

/**
 * Callers take the first fitting incident as the earliest, so these must come in order of time.
 */
export function allIncidentsOf(chronicle: Chronicle): Incident[] {
  return chronicle.incidentsUntil(chronicle.match.mode.length);
}

/**
 * A participant's figures at the game's end, under the end screen's names: most are its own, some the match history's.
 * A flag is 0 or 1.
 */
export function finalFiguresOf(chronicle: Chronicle, participant: Participant): Record<string, number> {
  const { plot, match } = chronicle;
  const end = match.mode.length;
  const standing = chronicle.standingOf(participant, end);
  const incidents = allIncidentsOf(chronicle);
  const deeds = incidents.filter(({ killer }) => killer === participant);
  // The sizes of this participant's multikills. Both the counts per size and the largest come from
  // here, and without any the largest is 0.
  const multikills = deeds.flatMap((deed) => (deed.kind === 'kill' ? chronicle.multikillOf(deed) : []));
  const multikillsOf = (size: number) => multikills.filter((one) => one === size).length;
  const firsts = Object.entries({ Blood: isKill, Tower: isTurret, Inhibitor: isInhibitor }).flatMap(
    ([name, kind]) => {
      // When nothing of this kind happened, `first` is undefined and both flags become 0 for
      // everybody.
      const first = incidents.find(kind);
      return [
        [`first${name}Kill`, Number(first?.killer === participant)],
        [`first${name}Assist`, Number(first?.assisters.includes(participant) ?? false)],
      ] as const;
    },
  );
  const augments = augmentsOf(chronicle, participant);
  const { IDs, style, subStyle } = chronicle.buildOf(participant).runes;
  const damage = Object.entries(damageOf(chronicle, participant, end));
  // In Arena, runes are reported as 0 and the pair is filled in instead. Pair 2, if it comes first
  // in `placements`, gets subteam 3 and placement 1; a pair that isn't listed gets placement 0.
  const isArena = plot.build === 'arena';
  return {
    ...Object.fromEntries(damage.map(([name, amount]) => [name.toUpperCase(), amount])),
    ...Object.fromEntries(IDs.slice(0, 6).map((id, slot) => [`PERK${slot}`, isArena ? 0 : id])),
    PERK_PRIMARY_STYLE: isArena ? 0 : style,
    PERK_SUB_STYLE: isArena ? 0 : subStyle,
    ASSISTS: standing.assists,
    BARRACKS_KILLED: deeds.filter(isInhibitor).length,
    CHAMPIONS_KILLED: standing.kills,
    GOLD_EARNED: Math.floor(standing.goldEarned),
    LARGEST_MULTI_KILL: Math.max(0, ...multikills),
    LEVEL: standing.level,
    MINIONS_KILLED: standing.minions,
    NEUTRAL_MINIONS_KILLED: standing.monsters,
    NUM_DEATHS: standing.deaths,
    ...Object.fromEntries([0, 1, 2, 3, 4, 5].map((n) => [`PLAYER_AUGMENT_${n + 1}`, augments[n] ?? 0])),
    PLAYER_SUBTEAM: isArena ? participant.team + 1 : 0,
    PLAYER_SUBTEAM_PLACEMENT: isArena ? plot.placements.indexOf(participant.team) + 1 : 0,
    TURRETS_KILLED: deeds.filter(isTurret).length,
    VISION_SCORE: Math.floor(standing.wardScore),
    VISION_WARDS_BOUGHT_IN_GAME: Math.floor(standing.wardScore / 10),
    WARD_KILLED: Math.floor(standing.wardScore / 8),
    WARD_PLACED: Math.floor(standing.wardScore / 2),
    WIN: Number(plot.placements[0] === participant.team),
    ...Object.fromEntries(firsts),
    doubleKills: multikillsOf(2),
    tripleKills: multikillsOf(3),
    quadraKills: multikillsOf(4),
    pentaKills: multikillsOf(5),
    gameEndedInSurrender: 0,
    goldSpent: Math.floor(standing.goldEarned - standing.currentGold),
  };
}

/** The plot has only the offers to the player at this computer. The others pick what comes after it in the list. */
function augmentsOf({ match, plot }: Chronicle, { cellId }: Participant): number[] {
  // An offer whose pick isn't in the list is left out, so later augments move up a slot.
  return plot.offers.flatMap(({ picked }) => {
    const index = AUGMENTS.findIndex(({ name }) => name === picked);
    // The distance between cells shifts the pick, and the player's own stays as it is. With the
    // player in cell 2 and a pick at index 1, cell 0 gets 1 + 0 - 2 = -1, which `at` reads as the
    // last augment.
    return index < 0 ? [] : AUGMENTS.at((index + cellId - match.player.cellId) % AUGMENTS.length)!.riotId;
  });
}

/** Seven slots, with 0 in an empty one. */
export function finalItemsOf(chronicle: Chronicle, participant: Participant): number[] {
  const { items } = chronicle.standingOf(participant, chronicle.match.mode.length);
  return Array.from({ length: 7 }, (_, slot) => items[slot]?.riotId ?? 0);
}

/**
 * A team has won if any member's pair came first. In Arena a whole id can thus win, while `WIN`
 * stays with the winning pair alone.
 */
export function finalTeamsOf({ match, plot }: Chronicle) {
  return [...Map.groupBy(match.participants, teamIdOf)].map(([teamId, members]) => ({
    teamId,
    members,
    hasWon: members.some(({ team }) => team === plot.placements[0]),
  }));
}
