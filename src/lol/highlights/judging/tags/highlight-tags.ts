import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { HighlightTagSlug as Tag } from '@corvantile/game-lol/highlights/tags';
import { isMultikillEvent, type LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import { LiveGameDamageStatsType as Counter } from '@corvantile/game-lol/live-data/provider-data';
import { getLogger, LolLoggingCategory } from '../../../logging';
import { riseOf } from '../damage';
import type { MatchFacts } from '../match-facts';
import { eventsWithin } from '../score/fight';
import type { TimeWindow } from '../state-history';
import {
  calcTagsState,
  combatTags,
  firstOfItsKindTags,
  gameStageTag,
  isActiveSummonerKill,
  objectiveTags,
  placeTags,
  tagsWhere,
} from './event-tags';
import { fightTags } from './fight-tags';

const logger = getLogger(LolLoggingCategory.PostGameHighlightsTags);

/** Kills that bring more gold than two plain ones turn a match. */
const GoldSwingThreshold = 600;

/** From two kills in a row up to five. */
const MULTIKILL_TAGS: readonly Tag[] = ['double-kill', 'triple-kill', 'quadra-kill', 'penta-kill'];

const OPPOSITES: readonly Tag[][] = [
  ['level-advantage', 'level-disadvantage'],
  ['item-advantage', 'item-disadvantage'],
];

/** A tag keeps the place at which it was first written, be it set or cleared. */
type TagMap = Map<Tag, boolean>;

/** What happened in a clip, each tag once and in the order of the events. */
export function calculateHighlightTags(window: TimeWindow, facts: MatchFacts): Tag[] {
  const { history, playerName } = facts;
  logger.debug('highlight tags | calculating tags', { start: window.startTime, end: window.endTime });
  const tags: TagMap = new Map();
  const set = (...earned: Tag[]) => earned.forEach((tag) => tags.set(tag, true));
  const firsts = calcTagsState(facts);
  const judged: LiveGameEvent[] = [];
  let goldFromKills = 0;

  if (hasElderDragonKill(window, facts)) set('elder-dragon-kill');
  for (const event of eventsWithin(facts.liveGameEvents, window)) {
    const before = history.pickLiveGameStateBeforeTime(event.eventTime);
    const after = history.pickLiveGameStateAfterTime(event.eventTime);
    if (!before || !after) {
      logger.warn('highlight tags | there is no state for event time', event);
      continue;
    }
    if (isActiveSummonerKill(event, playerName)) goldFromKills += after.gainedGold;
    if (goldFromKills > GoldSwingThreshold) set('gold-swing-positive');
    if (isMultikillEvent(event) && event.killerGameName === playerName) setMultikill(tags, event.killStreak);
    set(...combatTags(event, before, facts));
    if (judged.length === 0) set(gameStageTag(before.gameTime));
    set(...objectiveTags(event, facts), ...placeTags(event, facts), ...firstOfItsKindTags(event, firsts));
    judged.push(event);
  }
  set(...fightTags(judged, facts), ...supportTags(window, facts));

  const result = filterTags(tags);
  logger.debug('highlight tags | calculated tags for highlight', result);
  return result;
}

/** The game announces each step of a multikill; only the last one is kept. */
function setMultikill(tags: TagMap, kills: number): void {
  const tag = MULTIKILL_TAGS[kills - 2];
  if (!tag) return;
  tags.set(tag, true);
  for (const smaller of MULTIKILL_TAGS.slice(0, kills - 2).reverse()) tags.set(smaller, false);
}

/** Only the client's timeline tells the elder from other dragons. */
function hasElderDragonKill({ startTime, endTime }: TimeWindow, facts: MatchFacts): boolean {
  const ownId = facts.gameNameToPidMap.get(facts.playerName);
  if (!ownId) return false;
  return facts.timelineEvents.some(
    ({ type, monsterSubType, timestamp, killerId, assistingParticipantIds }) =>
      type === 'ELITE_MONSTER_KILL' &&
      monsterSubType === 'ELDER_DRAGON' &&
      timestamp >= startTime * SECOND &&
      timestamp <= endTime * SECOND &&
      (killerId === ownId || assistingParticipantIds?.includes(ownId)),
  );
}

function supportTags(window: TimeWindow, { history }: MatchFacts): Tag[] {
  const states = history.statesAround(window);
  return tagsWhere({
    protector: riseOf(Counter.TOTAL_DAMAGE_SHIELDED_ON_TEAMMATES, states) > 100,
    tank: riseOf(Counter.TOTAL_DAMAGE_SELF_MITIGATED, states) > 1000,
    medic: riseOf(Counter.TOTAL_HEAL_ON_TEAMMATES, states) > 100,
  });
}

/** Ahead of one opponent and behind another is neither. */
function filterTags(tags: TagMap): Tag[] {
  const cancelled = OPPOSITES.filter((pair) => pair.every((tag) => tags.get(tag))).flat();
  return [...tags.keys()].filter((tag) => tags.get(tag) && !cancelled.includes(tag));
}
