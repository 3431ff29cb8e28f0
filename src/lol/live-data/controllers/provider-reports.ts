// The provider's values are texts, some of which hold JSON.

import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { parseJson } from '@corvantile/framework/text/json';
import {
  type JungleCamp,
  type JungleCamps,
  type LiveDamageStats,
  LiveGameDamageStatsType,
} from '@corvantile/game-lol/live-data/provider-data';
import {
  isRiotStreamerSettingsPayload,
  type LolStreamerSettings,
} from '@corvantile/game-lol/types/streamer-settings';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolInMemoryDataController);

type Report = Record<string, unknown>;

/** Nothing for an empty text, and for one that is no number. */
export function readNumber(value: unknown): number | undefined {
  // `parseFloat` reads the number a text begins with, so "12.5 s" gives 12.5. Null and undefined
  // become words and thus no number, and infinity is refused as well.
  const number = Number.parseFloat(String(value));
  return Number.isFinite(number) ? number : undefined;
}

export function readDamageStats(report: Report): LiveDamageStats {
  const stats: LiveDamageStats = {};
  for (const [key, value] of Object.entries(report)) {
    // Unknown keys are dropped, while a known key with an unreadable value stays as 0, which adds
    // nothing to a sum. "1234.5" becomes 1235.
    if (isStrEnumValue(LiveGameDamageStatsType, key)) stats[key] = Math.round(readNumber(value) ?? 0);
  }
  return stats;
}

export function readJungleCamps(report: Report): JungleCamps {
  // A broken entry is logged and yields an empty list, so `flatMap` drops it and keeps the others.
  const camps = Object.values(report).flatMap((text) => {
    const camp = tryParsing(text);
    if (isJungleCamp(camp)) return camp;
    logger.error("can't parse jungle camp data", text);
    return [];
  });
  // Keyed by the camp's name and not by the report's key. If two entries share a name, the later
  // one wins.
  return Object.fromEntries(camps.map((camp) => [camp.name, camp]));
}

export function readStreamerSettings(text: unknown): LolStreamerSettings | undefined {
  // An empty or missing text is ordinary and gets no log entry.
  if (!text) return undefined;
  const payload = tryParsing(text);
  if (isRiotStreamerSettingsPayload(payload))
    return { hideMyName: payload.hide_my_name ?? false, hidePlayerNames: payload.hide_player_names ?? false };
  // Undefined stands for a text that could not be parsed. The text "null" does parse, so it is
  // logged as a wrong shape instead.
  if (payload === undefined) logger.error('cannot parse streamer_settings', text);
  else logger.warn('unexpected streamer_settings shape', payload);
  return undefined;
}

function isJungleCamp(value: unknown): value is JungleCamp {
  return isRecord(value) && typeof value.name === 'string';
}

function tryParsing(text: unknown): unknown {
  try {
    // `String` lets any value be tried: undefined turns into a word that is not JSON and ends in
    // the catch.
    return parseJson(String(text));
  } catch {
    return undefined;
  }
}
