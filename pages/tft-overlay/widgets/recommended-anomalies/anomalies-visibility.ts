import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { useTimeout } from '@corvantile/kit/store/time';
import { useState } from 'react';
import { useTftRoundReached } from '../../state/match';
import { useTftPreGameData } from '../../state/players';

const SHOWN_MS = 60_000;

/** The round in which the game offers anomalies. The fast mode has more and shorter stages. */
const ANOMALY_ROUNDS = new Map<Nullable<GameQueueType>, string>([
  [GameQueueType.NORMAL_TFT, '4-6'],
  [GameQueueType.RANKED_TFT, '4-6'],
  [GameQueueType.RANKED_TFT_DOUBLE_UP, '4-6'],
  [GameQueueType.RANKED_TFT_TURBO, '8-2'],
]);

export function isAnomalyRound(round: Nullable<string>, queue: Nullable<GameQueueType>): boolean {
  return !!round && ANOMALY_ROUNDS.get(queue) === round;
}

/** The advice shows for a minute from the start of the anomaly round, or until the next round. */
export function useTftAnomaliesVisibility() {
  const round = useTftRoundReached();
  const queue = useTftPreGameData()?.currentQueue;
  const [expiredRound, setExpiredRound] = useState<string | null>(null);
  const areAnomaliesShown = isAnomalyRound(round, queue) && round !== expiredRound;
  useTimeout(() => setExpiredRound(round), areAnomaliesShown ? SHOWN_MS : null);
  return { areAnomaliesShown };
}
