/*
 * Checks the data of a client event and gives the event back in the app's form. A table ties an
 * address to its normalizer and, for most, a schema; the schema runs first, so that the normalizer
 * can rely on the shape of what it reads. Either step can refuse the data, which ends as an error
 * in the log and null for the caller.
 */
import type { Schema } from '@corvantile/common/utils/schema-validation';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { Logger } from '@corvantile/framework/log-levels';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { normalizeChampSelectSession } from './champ-select-session';
import { checkPayload } from './check-payload';
import { normalizeFlowSession } from './flow-session';
import {
  normalizeMatchmakingReadyCheck,
  normalizeMatchmakingSearch,
  normalizeQuickPlaySettingsUpdate,
} from './matchmaking';
import { normalizeCurrentSummoner, normalizeRegionLocale } from './region-and-summoner';
import {
  ChampionSelectSessionSchema,
  GameFlowSessionSchema,
  PerksPageDataSchema,
  QuickPlaySettingsUpdateSchema,
  RegionLocaleSchema,
  SummonerSchema,
} from './schemas';

/** The new content of a resource that the app follows. */
export interface LcuEvent {
  uri: LcuUri;
  data: unknown;
}

/** Gets only data that has passed its schema; null rejects it all the same. */
export type Normalizer<Result> = (data: never, logger: Logger) => Result | null;

/**
 * Shared by two addresses that carry the same kind of record, so both are read alike.
 */
const quickPlay = { schema: QuickPlaySettingsUpdateSchema, normalize: normalizeQuickPlaySettingsUpdate };
const champSelect = { schema: ChampionSelectSessionSchema, normalize: normalizeChampSelectSession };

/**
 * The cast to never below hides the data's type from the compiler, so a schema and its normalizer
 * must be kept matching by hand. The matchmaking entries have no schema because their normalizers
 * also accept null.
 */
const READINGS = new Map<LcuUri, { schema?: Schema; normalize: Normalizer<unknown> }>([
  [LcuUri.REGION_LOCALE, { schema: RegionLocaleSchema, normalize: normalizeRegionLocale }],
  [LcuUri.CURRENT_SUMMONER, { schema: SummonerSchema, normalize: normalizeCurrentSummoner }],
  [LcuUri.FLOW_SESSION, { schema: GameFlowSessionSchema, normalize: normalizeFlowSession }],
  [LcuUri.CHAMP_SELECT_SESSION, champSelect],
  [LcuUri.LOBBY_BUILDER_CHAMP_SELECT_SESSION, champSelect],
  [LcuUri.SWIFTPLAY_SETTINGS_UPDATE, quickPlay],
  [LcuUri.SWIFTPLAY_PREFERENCES, quickPlay],
  [LcuUri.CURRENT_PERKS_PAGE, { schema: PerksPageDataSchema, normalize: (page) => page }],
  [LcuUri.MATCHMAKING_SEARCH, { normalize: normalizeMatchmakingSearch }],
  [LcuUri.MATCHMAKING_READY_CHECK, { normalize: normalizeMatchmakingReadyCheck }],
]);

export function isLcuEvent(value: object): value is LcuEvent {
  // Tells only that both keys are there and that the address is known; data may still be null or
  // misshapen.
  return 'uri' in value && 'data' in value && isStrEnumValue(LcuUri, value.uri);
}

function normalizeLcuData({ uri, data }: LcuEvent, logger: Logger): unknown {
  const reading = READINGS.get(uri);
  // An address without an entry hands on its data as it came.
  return reading ? reading.normalize(data as never, logger) : data;
}

/** The event with its data in the app's form; null, with the reason in the log, when it cannot be used. */
export async function validateAndNormalizeEvent(event: LcuEvent, logger: Logger): Promise<LcuEvent | null> {
  const schema = READINGS.get(event.uri)?.schema;
  // The result serves only as yes or no. The schema's defaults are written into event.data itself,
  // which is why the normalizer can read that same object afterwards.
  if (schema && !(await checkPayload(event.data, schema, logger))) {
    logger.error('Lcu data validation by schema failed', { event });
    return null;
  }
  const data = normalizeLcuData(event, logger);
  // Any falsy result counts as a failure, not only null.
  if (data) return { uri: event.uri, data };
  logger.error('Lcu data normalization failed', { event });
  return null;
}
