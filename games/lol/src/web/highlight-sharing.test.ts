/*
 * Checks which clips may be uploaded and what is sent about them. One clip that just passes is the
 * base, and each case overrides a few of its fields or the player's rank.
 */
import { expect, it } from 'vitest';
import type { VideoHighlightItem } from '../highlights/video-item';
import type { LcQueueRank } from '../live-companion/lc-player';
import { sparse } from '../rules/content.fixture';
import { formatVideoHighlightItemForUpload, mapHighlightMetadataForSharing } from './highlight-sharing';

const clip = sparse<VideoHighlightItem>({
  matchId: 1,
  gameQueueType: 'RANKED_SOLO',
  championSlug: 'ahri',
  gameName: 'Owl',
  tagLine: 'EUW',
  region: 'EUW' as never,
  tags: ['solo-kill'],
  score: 3.5,
  startedAt: 60,
  videoUrl: 'app://lol/video/1/a',
  positivityType: 'positive',
});

// Gold needs a division, while platinum passes without one. A solo kill needs 3.5, so 3.4 fails;
// an early duel needs only 0.9, so 0.8 fails.
it.each<[Partial<VideoHighlightItem>, LcQueueRank['tier'], number | null, boolean]>([
  [{}, 'gold', 4, true],
  [{}, 'gold', null, false],
  [{}, 'platinum', null, true],
  [{}, 'silver', 1, false],
  [{ score: 3.4 }, 'gold', 1, false],
  [{ score: 0.9, tags: ['early-game', 'duel'] }, 'gold', 1, true],
  [{ score: 0.8, tags: ['early-game', 'duel'] }, 'gold', 1, false],
  [{ gameQueueType: 'ARAM' }, 'gold', 1, false],
  [{ tagLine: '' }, 'gold', 1, false],
])('%j in %s %s may be uploaded: %s', (change, tier, division, isAllowed) => {
  expect(formatVideoHighlightItemForUpload({ ...clip, ...change }, { tier, division }) !== null).toBe(
    isAllowed,
  );
});

it('shares no local address, and null for what is empty', () => {
  // Both 0 and `false` count as empty here and have to arrive as null.
  const input = mapHighlightMetadataForSharing({ ...clip, score: 0, isDescriptionPlaceholder: false });
  expect(input).toMatchObject({
    score: null,
    isDescriptionPlaceholder: null,
    positivityType: 'POSITIVE',
    startedAtGameSecond: 60,
  });
  expect(input).not.toHaveProperty('videoUrl');
});
