// The tags that a single event earns. Each function names its own in the order in which a clip lists them.

import type { HighlightTagSlug as Tag } from '@corvantile/game-lol/highlights/tags';
import {
  type ChampionKillEvent,
  getInhibitorSide,
  isAllyTurretKillEvent,
  isChampionKillEvent,
  isEnemyTurretKillEvent,
  isFistBloodEvent,
  isInhibitorKillEvent,
  isMonsterKillEvent,
  isTurretKillEvent,
  type LiveGameEvent,
  type MonsterKillEvent,
} from '@corvantile/game-lol/live-data/game-events';
import type { LiveGameTimelineEntry as State } from '@corvantile/game-lol/live-data/live-game-state';
import { lookUp } from '@corvantile/game-lol/rules/content';
import type { MatchFacts } from '../match-facts';
import { isAwayFromLaneOf, isUnderEnemyTower } from './kill-places';

/** In seconds. In the early game the players stay in their lanes, so only then is leaving one remarkable. */
const PeriodForEarlyGame = 900;
const PeriodForMidGame = 1800;
/** Dying with a longer streak hands the enemy a large bounty. */
const StreakThreshold = 5;

const MONSTER_TAGS = {
  DragonKill: 'dragon-kill',
  HeraldKill: 'herald-kill',
  BaronKill: 'baron-kill',
} as const;

type Kill = Pick<ChampionKillEvent, 'killerGameName' | 'assistersGameNames'>;

/** The first event of each kind in the match. */
export type TagStatsState = Partial<Record<Tag, LiveGameEvent>>;

/** The tags whose condition holds. */
export function tagsWhere(conditions: Partial<Record<Tag, boolean>>): Tag[] {
  return (Object.keys(conditions) as Tag[]).filter((tag) => conditions[tag]);
}

export function isActiveSummonerKill(event: LiveGameEvent, playerName: string): boolean {
  return isChampionKillEvent(event) && event.killerGameName === playerName;
}

export function isActiveSummonerAssist(event: LiveGameEvent, playerName: string): boolean {
  return isChampionKillEvent(event) && event.assistersGameNames.includes(playerName);
}

function isActiveSummonerDeath(event: LiveGameEvent, playerName: string): boolean {
  return isChampionKillEvent(event) && event.victimGameName === playerName;
}

/** How the player's kill or death came about, and who was stronger `before` it. */
export function combatTags(event: LiveGameEvent, before: State, facts: MatchFacts): Tag[] {
  const { playerName } = facts;
  if (isFistBloodEvent(event))
    return tagsWhere({ 'first-blood-positive': event.recipient?.toLowerCase() === playerName.toLowerCase() });
  if (!isChampionKillEvent(event)) return [];

  const [isKiller, isVictim] = [event.killerGameName === playerName, event.victimGameName === playerName];
  const opponent = isVictim ? event.killerGameName : event.victimGameName;
  const levelLead = isKiller || isVictim ? levelLeadOver(opponent, before) : 0;
  const itemLead =
    isVictim || hasHandIn(event, playerName)
      ? itemsAdvantageScore(playerName, before, facts) - itemsAdvantageScore(opponent, before, facts)
      : 0;
  return tagsWhere({
    'gold-swing-negative': isVictim && (before.killSpree[playerName] ?? 0) > StreakThreshold,
    'solo-kill': isKiller && event.assistersGameNames.length === 0,
    'first-blood-negative': isVictim && before.totalKills === 0 && facts.enemyTeam.includes(opponent),
    'level-advantage': levelLead > 0,
    'level-disadvantage': levelLead < 0,
    'item-advantage': itemLead > 0,
    'item-disadvantage': itemLead < 0,
  });
}

export function gameStageTag(gameTime: number): Tag {
  if (gameTime < PeriodForEarlyGame) return 'early-game';
  return gameTime <= PeriodForMidGame ? 'mid-game' : 'late-game';
}

/** Buildings and the large monsters. */
export function objectiveTags(event: LiveGameEvent, facts: MatchFacts): Tag[] {
  const { playerName, playerSide } = facts;
  if (isTurretKillEvent(event))
    return tagsWhere({
      'turret-taken': hasHandIn(event, playerName),
      'turret-loss': isAllyTurretKillEvent(playerSide, event),
    });
  if (isInhibitorKillEvent(event))
    return tagsWhere({
      'inhibitor-taken': hasHandIn(event, playerName),
      'inhibitor-lost': getInhibitorSide(event) === playerSide,
    });
  if (!isMonsterKillEvent(event)) return [];
  return tagsWhere({
    [MONSTER_TAGS[event.eventName]]: isAllyKill(event, facts),
    'monster-steal': event.stolen && facts.alliesTeam.includes(event.killerGameName),
    'monster-stolen': event.stolen && facts.enemyTeam.includes(event.killerGameName),
  });
}

/** To roam is to fight away from one's own lane; to be ganked is to die to somebody who has left his. */
export function placeTags(event: LiveGameEvent, facts: MatchFacts): Tag[] {
  if (!isChampionKillEvent(event)) return [];
  const { playerName } = facts;
  const [isAttacker, isVictim] = [hasHandIn(event, playerName), event.victimGameName === playerName];
  const isEarly = event.eventTime < PeriodForEarlyGame;
  return tagsWhere({
    'kill-under-tower': isAttacker && isUnderEnemyTower(event, facts),
    'death-under-tower': isVictim && isUnderEnemyTower(event, facts),
    roaming: isAttacker && isEarly && isAwayFromLaneOf(playerName, event, facts),
    ganked: isVictim && isEarly && isAwayFromLaneOf(event.killerGameName, event, facts),
  });
}

/** The first turrets count whoever took them; the match's first dragon only when it is the player's. */
export function calcTagsState(facts: MatchFacts): TagStatsState {
  const { liveGameEvents: events, playerName, playerSide } = facts;
  const dragon = events.find(isDragonKillEvent);
  return {
    'first-turret-taken': events.find((event) => isEnemyTurretKillEvent(playerSide, event)),
    'first-turret-lost': events.find((event) => isAllyTurretKillEvent(playerSide, event)),
    'first-kill': events.find((event) => isActiveSummonerKill(event, playerName)),
    'first-death': events.find((event) => isActiveSummonerDeath(event, playerName)),
    'first-dragon-kill': dragon && isAllyKill(dragon, facts) ? dragon : undefined,
  };
}

export function firstOfItsKindTags(event: LiveGameEvent, firsts: TagStatsState): Tag[] {
  return (Object.keys(firsts) as Tag[]).filter((tag) => firsts[tag] === event);
}

function isDragonKillEvent(event: LiveGameEvent): event is MonsterKillEvent {
  return event.eventName === 'DragonKill';
}

function hasHandIn({ killerGameName, assistersGameNames }: Kill, playerName: string): boolean {
  return killerGameName === playerName || assistersGameNames.includes(playerName);
}

/** Who fought a monster that the enemy then took is listed among its assisters too. */
function isAllyKill(kill: Kill, { playerName, alliesTeam }: MatchFacts): boolean {
  return hasHandIn(kill, playerName) && alliesTeam.includes(kill.killerGameName);
}

/** 0 over an opponent without a level, such as a turret. */
function levelLeadOver(opponent: string, { activePlayer, players }: State): number {
  const level = players.find(({ gameName }) => gameName === opponent)?.level;
  return level ? activePlayer.level - level : 0;
}

/** The number of a player's finished items. */
function itemsAdvantageScore(name: string, { players }: State, { gameItemsDict }: MatchFacts): number {
  const items = lookUp(players.find(({ gameName }) => gameName === name)?.items, gameItemsDict);
  return items.filter(({ type }) => type?.includes('mythic') || type?.includes('legendary')).length;
}
