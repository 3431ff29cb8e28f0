/*
 * Builds a complete clip record for tests from fixed values, which `more` overrides field by
 * field.
 */
import { resetState } from '../client/lcu-state';
import { liveState } from '../live-data/live-game-state.fixture';
import type { HighlightRecord } from './highlight-record';

/** Night Owl's first final clip of match 123, around a moment at 10:00. */
export function highlightRecord(id: string, more: Partial<HighlightRecord> = {}): HighlightRecord {
  // Read ahead because the name and the client state repeat it: id a with match 5 is named 5_a. An
  // `lcuState` in `more` replaces the whole state, its `matchId` included.
  const { matchId = 123 } = more;
  return {
    id,
    matchId,
    dateAt: 1_700_000_000_000,
    index: 0,
    name: `${matchId}_${id}`,
    startTime: 585,
    endTime: 602,
    realBeforeMs: -15_000,
    realAfterMs: 2000,
    gameState: liveState(600),
    gameName: 'Night Owl',
    tagLine: 'EUW',
    championSlug: 'ahri',
    tags: [],
    lcuState: { ...resetState(), matchId },
    hash: '',
    ...more,
  };
}
