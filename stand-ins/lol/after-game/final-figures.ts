import type { Participant } from '../match/line-up';
import type { Chronicle } from '../running-game/chronicle';
import { damageOf } from '../running-game/damage';
import type { Incident, Razing } from '../running-game/plots/plot';

export const participantIdOf = ({ cellId }: Participant) => cellId + 1;

/** Arena's pairs are spread over the same two ids. */
export const teamIdOf = ({ team }: Participant) => (team % 2 === 0 ? 100 : 200);

export const isTurret = (one: Incident): one is Razing =>
  one.kind === 'building' && one.building !== 'inhibitor';
export const isInhibitor = (one: Incident) => one.kind === 'building' && one.building === 'inhibitor';

export function allIncidentsOf(chronicle: Chronicle): Incident[] {
  return chronicle.incidentsUntil(chronicle.match.mode.length);
}

/** A participant's figures at the game's end, under the end screen's names. */
export function finalFiguresOf(chronicle: Chronicle, participant: Participant): Record<string, number> {
  const { plot, match } = chronicle;
  const end = match.mode.length;
  const standing = chronicle.standingOf(participant, end);
  const deeds = allIncidentsOf(chronicle).filter(({ killer }) => killer === participant);
  const multikills = deeds.flatMap((deed) => (deed.kind === 'kill' ? chronicle.multikillOf(deed) : []));
  const { IDs, style, subStyle } = chronicle.buildOf(participant).runes;
  const damage = Object.entries(damageOf(chronicle, participant, end));
  const isArena = plot.build === 'arena';
  return {
    ...Object.fromEntries(damage.map(([name, amount]) => [name.toUpperCase(), amount])),
    ...Object.fromEntries(IDs.slice(0, 6).map((id, slot) => [`PERK${slot}`, isArena ? 0 : id])),
    PERK_PRIMARY_STYLE: isArena ? 0 : style,
    PERK_SUB_STYLE: isArena ? 0 : subStyle,
    ASSISTS: standing.assists,
    BARRACKS_KILLED: deeds.filter(isInhibitor).length,
    CHAMPIONS_KILLED: standing.kills,
    GAME_ENDED_IN_EARLY_SURRENDER: 0,
    GAME_ENDED_IN_SURRENDER: 0,
    GOLD_EARNED: Math.floor(standing.goldEarned),
    LARGEST_MULTI_KILL: Math.max(0, ...multikills),
    LEVEL: standing.level,
    MINIONS_KILLED: standing.minions,
    NEUTRAL_MINIONS_KILLED: standing.monsters,
    NUM_DEATHS: standing.deaths,
    PLAYER_SUBTEAM: isArena ? participant.team + 1 : 0,
    PLAYER_SUBTEAM_PLACEMENT: isArena ? plot.placements.indexOf(participant.team) + 1 : 0,
    TEAM_EARLY_SURRENDERED: 0,
    TURRETS_KILLED: deeds.filter(isTurret).length,
    VISION_SCORE: Math.floor(standing.wardScore),
    VISION_WARDS_BOUGHT_IN_GAME: Math.floor(standing.wardScore / 10),
    WARD_KILLED: Math.floor(standing.wardScore / 8),
    WARD_PLACED: Math.floor(standing.wardScore / 2),
    WIN: Number(plot.placements[0] === participant.team),
  };
}

/** Seven slots, with 0 in an empty one. */
export function finalItemsOf(chronicle: Chronicle, participant: Participant): number[] {
  const { items } = chronicle.standingOf(participant, chronicle.match.mode.length);
  return Array.from({ length: 7 }, (_, slot) => items[slot]?.riotId ?? 0);
}

export function finalTeamsOf({ match, plot }: Chronicle) {
  return [...Map.groupBy(match.participants, teamIdOf)].map(([teamId, members]) => ({
    teamId,
    members,
    hasWon: members.some(({ team }) => team === plot.placements[0]),
  }));
}
