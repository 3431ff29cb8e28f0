/*
 * Turns a match in the game client's form into the summary shown to one of its players.
 * Participants are worked out first, with names from the identities and role, region and rank from
 * the known players; the asker, the lane opponent and the highlights are then picked from that
 * list. The lookups by Riot id and the rank form serve other backends as well.
 */
import type { LolMatchTeamId, VirtualQueue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { type Player, PLAYERS } from '../data-set/players';
import { PATCH } from './figures';

/**
 * A stat may be missing, so readers need a default wherever they calculate with it.
 */
type Stats = Partial<Record<string, number>>;

/** What the backend reads of a match in the game client's form. */
export interface MatchDetails {
  gameId: number;
  gameCreation: number;
  /** In seconds. */
  gameDuration: number;
  teams: {
    teamId: number;
    win: string;
    bans?: { championId: number }[];
    towerKills?: number;
    dragonKills?: number;
    baronKills?: number;
    inhibitorKills?: number;
  }[];
  participants: {
    participantId: number;
    teamId: number;
    championId: number;
    spell1Id?: number;
    spell2Id?: number;
    stats: Stats;
  }[];
  /** The client names a player in two parts, the app's own record of a match in one. */
  participantIdentities: {
    participantId: number;
    player: { gameName?: string; tagLine?: string; riotId?: string };
  }[];
}

export interface RiotId {
  gameName: string;
  tagLine: string;
}

/**
 * Upper and lower case don't matter, and name and tag must both agree.
 */
const isSamePlayer = (a: RiotId, b: RiotId) =>
  `${a.gameName}#${a.tagLine}`.toLowerCase() === `${b.gameName}#${b.tagLine}`.toLowerCase();

export const findPlayer = (riotId: RiotId) => PLAYERS.find((player) => isSamePlayer(player, riotId));

/** The backend writes a division as a digit. */
export function rankOf({ rank }: Player) {
  // `II` has index 1 and becomes 2; a division outside the list becomes 0. A player without a rank
  // gets the empty rank back.
  return rank && { tier: rank.tier, division: ['I', 'II', 'III', 'IV'].indexOf(rank.division) + 1 };
}

/**
 * 100 is blue and any other number counts as red.
 */
const sideOf = (teamId: number): LolMatchTeamId => (teamId === 100 ? 'BLUE' : 'RED');

/** A match as the backend tells it to one of its players. */
export function matchSummary(match: MatchDetails, asker: RiotId, queue?: VirtualQueue | null) {
  const participants = match.participants.map((participant) => participantOf(participant, match));
  // Undefined when the asker did not play in the match; the summary is still made, without a tier
  // or a lane opponent.
  const subject = participants.find((participant) => isSamePlayer(participant, asker));
  const best = (type: string, measure: 'mvpScore' | 'cs' | 'gold' | 'damageToChampions' | 'wardsPlaced') => {
    // The sort is stable, so in a tie the participant listed first leads. A match without
    // participants gives an entry with its type but no value.
    const [leader] = participants.toSorted((a, b) => b[measure] - a[measure]);
    return { ...leader, type, value: leader?.[measure] };
  };
  // Without a subject the role test of `laneMatchup` fails before `subject.team` is read, because
  // a participant's role is at least `UNKNOWN`.
  return {
    id: match.gameId,
    queue,
    patch: PATCH,
    startedAt: new Date(match.gameCreation).toISOString(),
    duration: match.gameDuration,
    teams: match.teams.map(teamOf),
    participants,
    subject,
    avgTier: subject?.rank,
    laneMatchup: participants.find(({ role, team }) => role === subject?.role && team !== subject.team),
    highlights: [
      best('MVP', 'mvpScore'),
      best('HighestCS', 'cs'),
      best('MostGold', 'gold'),
      best('MostDmg', 'damageToChampions'),
      best('MostWards', 'wardsPlaced'),
    ],
  };
}

function teamOf({
  teamId,
  win,
  bans = [],
  towerKills = 0,
  dragonKills = 0,
  baronKills = 0,
  inhibitorKills,
}: MatchDetails['teams'][number]) {
  // Any `win` other than the exact text `Win` is a loss. Bans are numbered from 1 in the order
  // given, and the dragons are reported under a single type. `inhibitorKills` has no default and
  // may stay undefined.
  return {
    id: sideOf(teamId),
    result: win === 'Win' ? 'WON' : 'LOST',
    bans: bans.map(({ championId }, index) => ({ championId, turn: index + 1 })),
    inhibitorKills,
    dragonKills: [{ type: 'Fire', count: dragonKills }],
    objectivesTaken: [
      { type: 'Tower', count: towerKills },
      { type: 'Drake', count: dragonKills },
      { type: 'Baron', count: baronKills },
    ],
  };
}

function riotIdOf(participantId: number, match: MatchDetails): RiotId {
  // The empty object lets the destructuring pass when no identity has this number; the name and
  // tag then end up as empty strings.
  const { player } = match.participantIdentities.find((each) => each.participantId === participantId) ?? {};
  // `Ann#EU1` gives `Ann` and `EU1`. The two separate fields are read when there is no `riotId`.
  const [gameName = '', tagLine = ''] = player?.riotId?.split('#') ?? [player?.gameName, player?.tagLine];
  return { gameName, tagLine };
}

function participantOf(
  { participantId, teamId, championId, spell1Id, spell2Id, stats }: MatchDetails['participants'][number],
  match: MatchDetails,
) {
  const riotId = riotIdOf(participantId, match);
  // May find nobody: the participant is then kept with role `UNKNOWN` and without region or rank.
  const player = findPlayer(riotId);
  const { kills = 0, deaths = 0, assists = 0, totalMinionsKilled = 0, neutralMinionsKilled = 0 } = stats;
  // Sums the kills of the whole team, this participant included, as the base of `kp`.
  const teamKills = match.participants
    .filter((each) => each.teamId === teamId)
    .reduce((sum, each) => sum + (each.stats.kills ?? 0), 0);
  const cs = totalMinionsKilled + neutralMinionsKilled;
  // Gathers `item0`, `item1` and so on into a list. Missing and zero ids drop out, so places are
  // not kept: 10, 0, 30 becomes 10, 30.
  const numbered = (name: string, length: number) =>
    Array.from({ length }, (_, index) => stats[`${name}${index}`]).filter(Boolean);
  const perks = { IDs: numbered('perk', 6), style: stats.perkPrimaryStyle, subStyle: stats.perkSubStyle };
  // Kill participation and minions per minute stay 0 when their divisor is 0. With 5 kills, 7
  // assists and 24 team kills `kp` is 0.5; 210 minions in 1800 seconds make 7 a minute. 8 kills, 6
  // assists and 3 deaths score 24 + 6 - 6 = 24.
  return {
    ...riotId,
    region: player?.region,
    role: player?.role ?? 'UNKNOWN',
    rank: player && rankOf(player),
    team: sideOf(teamId),
    championId,
    championLevel: stats.champLevel,
    kda: { kills, deaths, assists },
    kp: teamKills && (kills + assists) / teamKills,
    mvpScore: 3 * kills + assists - 2 * deaths,
    cs,
    cspm: match.gameDuration && (60 * cs) / match.gameDuration,
    gold: stats.goldEarned ?? 0,
    damageToChampions: stats.totalDamageDealtToChampions ?? 0,
    damageDealt: stats.totalDamageDealt,
    damageTaken: stats.totalDamageTaken,
    wardsPlaced: stats.wardsPlaced ?? 0,
    sightWardsPlaced: stats.wardsPlaced ?? 0,
    farsightWardsPlaced: 0,
    controlWardsPlaced: stats.visionWardsBoughtInGame,
    wardsCleared: stats.wardsKilled,
    finalBuild: numbered('item', 7),
    perks,
    build: { id: 0, spells: [spell1Id, spell2Id].filter(Boolean), perks },
    badges: deaths === 0 ? [{ slug: 'immortal', type: 'Positive', values: [] }] : [],
  };
}
