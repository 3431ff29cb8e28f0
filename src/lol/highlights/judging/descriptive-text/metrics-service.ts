/*
 * Works out which tag a highlight is told by and how its moment compares, for the sentences to
 * quote. The clip gives a middle time, a game phase and damage totals; its leading tag with a
 * metric is then looked up in percentile files kept by tier and by champion. Where that gives no
 * figure, a plain tag or the damage takes its place, and null means there is nothing to tell.
 * Parsed files stay in the instance, so later clips are compared without reading them again.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { round, toPercent } from '@corvantile/corv-shared/common/utils/math';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import { SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import {
  type DescriptiveTextMetric,
  type DescriptiveTextMetricsType,
  type GamePhase,
  type MetricEntries,
  metricFolderOf,
  TagMetricFileName,
  TagsWithAssociatedMetrics,
} from '@corvantile/game-lol/highlights/tag-metrics';
import {
  TagsWithMetricsPriorityList,
  TagsWithoutMetricsPriorityList,
} from '@corvantile/game-lol/highlights/tag-priority';
import type { HighlightTagSlug } from '@corvantile/game-lol/highlights/tags';
import { getLogger, LolLoggingCategory } from '../../../logging';
import { calcTotalDamage } from '../damage';

const logger = getLogger(LolLoggingCategory.PostGameHighlightsMetricsService);

/** Players without a rank are compared with the middle of the field. */
const FALLBACK_TIER = SummonerTier.GOLD;
/**
 * Phases are tried in this order, so a clip tagged with two counts as the earlier one.
 */
const GAME_PHASES: readonly GamePhase[] = ['early', 'mid', 'late'];

/** What a sentence can tell of a highlight. */
export interface HighlightMetricValue {
  /** Whose sentences are used. */
  tag: HighlightTagSlug;
  tier: SummonerTier;
  /** In percent. Neither is ever 0. */
  value?: number;
  /**
   * What is left of 100, so 25 comes with 75; beside a value of 100 it is raised to 1.
   */
  valueReverse?: number;
  /** The clip's middle, in seconds of game time. */
  timestamp: number;
  gamePhase?: GamePhase;
  /** Beside a `value` only where that is the champion's own figure. */
  championId?: string;
  damageDealt?: number;
  damageReceived?: number;
  championName?: Nullable<string>;
}

type Highlight = Pick<HighlightRecord, 'startTime' | 'endTime' | 'tags' | 'damageDealt' | 'damageReceived'>;
type Moment = Pick<HighlightMetricValue, 'tier' | 'timestamp'> & { gamePhase: GamePhase };
type Subject = Pick<HighlightMetricValue, 'tag' | 'value' | 'valueReverse' | 'championId'>;
type Entry = MetricEntries[DescriptiveTextMetricsType];
type Table<Value> = Partial<Record<string, Value>>;

/** Places a moment among those of the players of the same tier. One serves one match, and reads a file once. */
export class PostGameHighlightsMetricsService {
  readonly #resources: string;
  /**
   * Keyed by full path. A failed read leaves no entry, so the next clip tries the file again.
   */
  readonly #files = new Map<string, unknown>();

  constructor(resourcesFolder: string) {
    this.#resources = resourcesFolder;
  }

  /** Without figures for the leading tag the highlight is told by a plainer tag, or at last by its damage. */
  async getMetricValueForHighlight(
    championId: string,
    maybeTier: Nullable<SummonerTier>,
    isHighlightPositive: boolean,
    highlight: Highlight,
  ): Promise<HighlightMetricValue | null> {
    const { tags, startTime, endTime } = highlight;
    const tier = maybeTier && maybeTier !== SummonerTier.UNRANKED ? maybeTier : FALLBACK_TIER;
    const timestamp = round((startTime + endTime) / 2, 2);
    const gamePhase = GAME_PHASES.find((phase) => tags.includes(`${phase}-game`));
    const [damageDealt, damageReceived] = [totalOf(highlight.damageDealt), totalOf(highlight.damageReceived)];

    // The priority list decides which tag leads, whatever the order of the clip's own tags.
    const metricTag = TagsWithMetricsPriorityList.find((tag) => tags.includes(tag));
    // Damage is the last resort and picks its side by the highlight's sign; with none of that kind
    // the tag stays absent.
    const plainTag =
      TagsWithoutMetricsPriorityList.find((tag) => tags.includes(tag)) ??
      (isHighlightPositive
        ? damageDealt && 'damage-dealt-positive'
        : damageReceived && 'damage-received-negative');
    // Without a phase tag nothing is compared and no file is opened.
    const compared =
      metricTag && gamePhase && (await this.#compare(metricTag, championId, { tier, timestamp, gamePhase }));
    const subject = compared ?? (plainTag && { tag: plainTag, championId });
    return subject
      ? { ...subject, tier, timestamp, ...omitAbsent({ gamePhase, damageDealt, damageReceived }) }
      : null;
  }

  async #compare(tag: HighlightTagSlug, championId: string, moment: Moment): Promise<Subject | undefined> {
    const metric = TagsWithAssociatedMetrics[tag];
    if (!metric) return undefined;
    const [byTier, byChampion] = await Promise.all([
      this.#read<Entry>(metric, TagMetricFileName.PERCENTILES_BY_TIER),
      this.#read<Table<Entry>>(metric, TagMetricFileName.PERCENTILES_BY_TIER_CHAMP),
    ]);
    // A champion's 0 counts as no figure, and the tier's is used. An entry with other phases does
    // count, so a champion known just for `mid` gives nothing for an early clip, and the plain tag
    // follows.
    const ofChampion = byChampion?.[moment.tier]?.[championId];
    const percent = percentOf(metric, ofChampion || byTier?.[moment.tier], moment);
    if (percent === undefined) return undefined;
    // "0% of players" would deny the very thing that the player has done.
    return {
      tag,
      value: percent || 1,
      valueReverse: 100 - percent || 1,
      ...(ofChampion ? { championId } : {}),
    };
  }

  async #read<Value>(metric: DescriptiveTextMetric, fileName: string): Promise<Table<Value> | null> {
    const path = join(this.#resources, metricFolderOf(metric), fileName);
    try {
      if (!this.#files.has(path)) {
        this.#files.set(path, JSON.parse(await readFile(path, 'utf8')));
        logger.debug(
          'percentiles by tier champ | successful reading of metrics from file',
          metric.name,
          path,
        );
      }
      // The cast checks nothing; percentOf tests the entry's type before using it.
      return this.#files.get(path) as Table<Value> | null;
    } catch (error) {
      // A missing or broken file costs just its own figures: null lets the other file answer.
      logger.error('percentiles by tier champ | error reading metrics from file', getErrorMessage(error));
      return null;
    }
  }
}

function percentOf(
  { type }: DescriptiveTextMetric,
  entry: Nullable<Entry>,
  moment: Moment,
): number | undefined {
  // A percent metric has one number per tier, 0.01 giving 1, where the others have a table.
  if (type === 'Percent') return typeof entry === 'number' ? toPercent(entry) : undefined;
  if (!entry || typeof entry !== 'object') return undefined;
  // The tables count in milliseconds, the clip in seconds.
  if (type === 'Time') return calcTimeMetricPercentile(entry, moment.timestamp * SECOND);
  const fraction = entry[moment.gamePhase];
  return typeof fraction === 'number' ? toPercent(fraction) : undefined;
}

/** The smallest percentile whose time is still to come. */
function calcTimeMetricPercentile(percentiles: Table<number>, timeMs: number): number {
  // Strictly ahead: with 10 at 100000 and 50 at 300000, a moment at 100000 ms gives 50.
  const ahead = Object.entries(percentiles)
    .filter(([, time = 0]) => timeMs < time)
    .map(([percentile]) => Number.parseInt(percentile, 10));
  // 100 is the answer when every time is past or the table is empty, and keys that aren't numbers
  // are ignored.
  return Math.min(100, ...ahead.filter(Number.isFinite));
}

/** Absent for no damage. */
function totalOf(damage: Highlight['damageDealt']): number | undefined {
  const total = calcTotalDamage(damage?.apDamage, damage?.adDamage, damage?.trueDamage);
  // Zero becomes undefined so that it neither picks a damage tag nor shows up as a figure.
  return total > 0 ? total : undefined;
}
