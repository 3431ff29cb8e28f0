/*
 * Judges the clips of one finished match and returns a copy of each, in the given order. The facts
 * about the match and the metrics service are built once and shared by the clips, which then go
 * one after another through withPlayers, measure and, where the queue calls for it, tagging and
 * describe. That order matters: the score needs the players on their sides, and the sentence needs
 * the score. Nothing is caught here, so one failing clip rejects the whole call.
 */
import { setImmediate } from 'node:timers/promises';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { ChampionDataFragment } from '@corvantile/game-lol/api/static/operations.generated';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { shouldProcessHighlightDescriptiveText } from '@corvantile/game-lol/client/queues';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import type { LcQueueRank } from '@corvantile/game-lol/live-companion/lc-player';
import type { LivePlayer } from '@corvantile/game-lol/live-data/live-game-state';
import type { Dict } from '@corvantile/game-lol/rules/content';
import type { LolGameItem } from '@corvantile/game-lol/rules/items/items';
import { getLogger, LolLoggingCategory } from '../../logging';
import { calcDamageDistribution } from './damage';
import { type DescriptiveContent, getDescriptiveText } from './descriptive-text/descriptive-text';
import { PostGameHighlightsMetricsService } from './descriptive-text/metrics-service';
import { historyOrderOf } from './history-order';
import { type FinishedMatch, type MatchFacts, prepareDataForHighlightCalculations } from './match-facts';
import { calcFight, eventsWithin } from './score/fight';
import { calculateScore } from './score/score';
import { calculateHighlightTags } from './tags/highlight-tags';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

export interface JudgedMatch extends FinishedMatch {
  /**
   * Its queue type decides whether a clip gets tags and a sentence.
   */
  lcuState: LcuState;
  /** The player's, in the match's queue. */
  queueRank?: Nullable<LcQueueRank>;
}

/** What is the same for every match. */
export interface JudgingContent extends DescriptiveContent {
  items: readonly LolGameItem[];
  championsBySlugDict: Dict<ChampionDataFragment>;
  /** Holds the percentile files, where the deployment has any. */
  resourcesFolder: string;
}

/** The clips with their damage, participants and score, and in queues that have them, with tags and a sentence. */
export async function connectMetaData(
  clips: readonly HighlightRecord[],
  match: JudgedMatch,
  activePlayerData: LivePlayer,
  content: JudgingContent,
): Promise<HighlightRecord[]> {
  const championIdOf = (slug: string) => content.championsBySlugDict[slug]?.riotId;
  // The timeline numbers the players by their place in the match history, while the live state has
  // an order of its own, so deaths, gold and kills can be matched only through this reordering.
  const inHistoryOrder = historyOrderOf(match.match, championIdOf);
  const facts = prepareDataForHighlightCalculations(match, activePlayerData, content.items, inHistoryOrder);
  const metrics = new PostGameHighlightsMetricsService(content.resourcesFolder);
  const judged: HighlightRecord[] = [];
  for (const clip of clips) {
    // A long match has dozens of clips, and the next one may be loading already.
    await setImmediate();
    const highlight = measure(withPlayers(clip, content, facts), match, facts);
    if (shouldProcessHighlightDescriptiveText(match.lcuState.queueType)) {
      highlight.tags = calculateHighlightTags(clip, facts);
      // Fills in the object that measure has just built, so the caller's clip stays as it was. The
      // score must be there already, and an empty result adds no field.
      Object.assign(highlight, await describe(highlight, match, content, metrics));
    }
    const { matchId, score, tags } = highlight;
    logger.info('highlight | score calculated', { matchId, score, tags });
    judged.push(highlight);
  }
  return judged;
}

function measure(clip: HighlightRecord, { liveGameState }: JudgedMatch, facts: MatchFacts): HighlightRecord {
  // The states reach one past either end of the clip: with states at 580, 590, 640 and 655 s, a
  // clip from 585 to 650 s gets all four.
  const { dealt, taken } = calcDamageDistribution(facts.history.statesAround(clip));
  // calcFight tells ally from enemy by the team, so the players must be on their sides first.
  const lineup = { ...liveGameState, players: facts.onTheirSides(liveGameState.players) };
  const fight = calcFight(eventsWithin(facts.liveGameEvents, clip), lineup, facts.inHistoryOrder);
  return {
    ...clip,
    damageDealt: dealt,
    damageReceived: taken,
    participants: fight.participants,
    score: calculateScore(clip, fight, facts),
  };
}

/** Puts the players on their sides, and gives them the champions' names, which the live state has in lower case. */
function withPlayers(
  clip: HighlightRecord,
  { championsBySlugDict }: JudgingContent,
  { onTheirSides }: MatchFacts,
): HighlightRecord {
  const players = onTheirSides(clip.gameState.players).map((player) => ({
    ...player,
    championName: championsBySlugDict[player.championSlug]?.name ?? player.championName,
  }));
  // Copies both levels, because the tags are still worked out from the clip as it came in.
  return { ...clip, gameState: { ...clip.gameState, players } };
}

async function describe(
  highlight: HighlightRecord,
  { queueRank }: JudgedMatch,
  content: JudgingContent,
  metrics: PostGameHighlightsMetricsService,
): Promise<Pick<HighlightRecord, 'description' | 'isDescriptionPlaceholder'>> {
  const champion = content.championsBySlugDict[highlight.championSlug ?? ''];
  const tier = validateStrEnumValue(SummonerTier, queueRank?.tier.toUpperCase());
  // A score of 0, as when no event counted, goes with the losses: 0.85 is positive, 0 and -0.85
  // are not.
  const isPositive = (highlight.score ?? 0) > 0;
  const figures = await metrics.getMetricValueForHighlight(
    String(champion?.riotId ?? ''),
    tier,
    isPositive,
    highlight,
  );
  logger.debug('Descriptive Text generation, metrics', figures);
  // Without figures the falsy value itself is passed on, not an object that holds just a
  // champion's name.
  const sentence = getDescriptiveText(
    figures && { ...figures, championName: champion?.name },
    content,
    isPositive,
  );
  return sentence ? { description: sentence.text, isDescriptionPlaceholder: sentence.isPlaceholder } : {};
}
