import type { GameEventService } from '@corvantile/common/services/game-event-service/game-event-service.types';
import { DEFAULT_RETRY_CONFIG, requestWithRetryWrapper } from '@corvantile/common/utils/request';
import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { TFT_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import { parseJson } from '@corvantile/framework/text/json';
import type { Clock } from '@corvantile/framework/time/clock';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';

export type Provider = Pick<GameEventService, 'getActiveGameIds' | 'getInfo' | 'hasFeatures'>;

/** The provider may be long in getting ready, and may never answer a question. */
const SNAPSHOT_RETRIES = { ...DEFAULT_RETRY_CONFIG, retries: 10 };

/** One value of the game events provider, as it came. */
export interface TftGepSourceItem {
  feature: string;
  key: string;
  value: unknown;
}

export const isTftGameId = (id: number) => TFT_GAME_IDS.includes(id);

/** The live game and its test version can run side by side. Oldest first. */
export function activeTftGameIds(provider: Pick<Provider, 'getActiveGameIds'>): number[] {
  return provider.getActiveGameIds().filter(isTftGameId);
}

/** Everything that the provider knows of a game. Rejects when all tries have failed. */
export async function readSnapshot(
  clock: Clock,
  provider: Pick<Provider, 'getInfo'>,
  gameId: number,
): Promise<GameInfoSnapshot> {
  return (await requestWithRetryWrapper(clock, () => provider.getInfo(gameId), SNAPSHOT_RETRIES))!;
}

/** Most values are JSON text, but words such as a phase come bare. */
export function parseProviderValue(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    return parseJson(value);
  } catch {
    return value;
  }
}

/** A snapshot may wrap a feature's entries in its name once more. */
export function extractTftGepInfoItems(feature: string, info: unknown): TftGepSourceItem[] {
  if (!isPlainRecord(info)) return [];
  const inner = info[feature];
  return Object.entries(isPlainRecord(inner) ? inner : info).map(([key, value]) => ({ feature, key, value }));
}

export function extractTftGepSourceSnapshotItems(snapshot: unknown): TftGepSourceItem[] {
  if (!isPlainRecord(snapshot)) return [];
  return Object.entries(snapshot).flatMap(([feature, info]) => extractTftGepInfoItems(feature, info));
}
