import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import { round } from '@corvantile/corv-shared/common/utils/math';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import type { MatchTimelineData, MatchTimelineEvent } from '@corvantile/game-lol/post-game/match-timeline';
import { getLogger, LolLoggingCategory } from '../../../logging';
import type { MatchFacts } from '../match-facts';
import type { TimeWindow } from '../state-history';
import { calcOutcome, type Fight } from './fight';
import { calcObjectiveScore, calcShutdownKill, calcSurviveScore, playerOf, respawnTime } from './score-terms';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

const KILL_TYPES: readonly string[] = ['CHAMPION_KILL', 'BUILDING_KILL', 'ELITE_MONSTER_KILL'];
/** So many seconds after the losing side's first victim is back, what happens is no fruit of the fight any more. */
const AFTERMATH_SECONDS = 15;

type ScoredClip = TimeWindow & { gameState: LiveGameState };

/** Objectives, surviving gold and kills, to three decimals. Above 0 the clip went well for the player's team. */
export function calculateScore(clip: ScoredClip, fight: Fight, facts: MatchFacts): number {
  const gameState = { ...clip.gameState, players: facts.inHistoryOrder(clip.gameState.players) };
  const events = countedEvents(clip, fight, facts);
  if (events.length === 0) return 0;

  let [objective, shutdown] = [0, 0];
  for (const event of events.filter(({ type }) => KILL_TYPES.includes(type))) {
    const state = facts.history.pickLiveGameStateBeforeTime(event.timestamp / SECOND);
    if (state) shutdown += calcShutdownKill(event, gameState, state.killSpree);
    else logger.warn('Calculating shutdown kill | there is no state for event time');
    objective += calcObjectiveScore(event, gameState);
  }
  const survive = calcSurviveScore(gameState, fight, calcGold(facts.timeline, clip.startTime));
  // A small loss would round to -0.
  return round(objective + survive + shutdown, 3) || 0;
}

function countedEvents(clip: ScoredClip, fight: Fight, facts: MatchFacts): MatchTimelineEvent[] {
  const counted: MatchTimelineEvent[] = [];
  let respawn: number | undefined;
  for (const event of facts.timelineEvents) {
    const time = event.timestamp / SECOND;
    if (time < clip.startTime || time > clip.endTime) continue;
    if (isEventNotContainsFightParticipant(event, facts.playerId)) continue;
    if (event.type === 'CHAMPION_KILL') respawn ??= calcRespawn(event, fight, clip.gameState);
    if (respawn === undefined || time <= respawn + AFTERMATH_SECONDS) counted.push(event);
  }
  return counted;
}

function isEventNotContainsFightParticipant(event: MatchTimelineEvent, playerId: number): boolean {
  const ids = [event.killerId, event.victimId, ...(event.assistingParticipantIds ?? [])];
  return KILL_TYPES.includes(event.type) && !ids.includes(playerId);
}

/** The game second at which the victim is back, if it is of the losing side; in a tie that is the enemy. */
function calcRespawn(
  kill: MatchTimelineEvent,
  fight: Fight,
  { activePlayer }: LiveGameState,
): number | undefined {
  const victim = playerOf(fight.allDeathsMap, kill.victimId);
  const isLost = calcOutcome(fight.allyDeaths.length, fight.enemyDeaths.length) === 'loss';
  if (!victim || (victim.team === activePlayer.team) !== isLost) return undefined;
  const time = kill.timestamp / SECOND;
  return time + respawnTime(victim.level, time);
}

/** What each player had spent at the last frame before the time, in the order of the match history. An empty purse reads as unknown. */
function calcGold({ frames }: MatchTimelineData, time: number): number[] {
  const frame = frames.findLast(({ events, timestamp }) => events && timestamp / SECOND < time);
  return Object.values(frame?.participantFrames ?? {}).map(({ totalGold, currentGold }) =>
    // A timeline that the app has rebuilt knows the player's purse, but no earnings.
    currentGold ? Math.max(totalGold - currentGold, 0) : 0,
  );
}
