/*
 * Runs the percentile lookup against small JSON files in a temporary folder, and the sentence
 * builder against hand-made templates that leave at most one candidate for each draw, so the
 * random choice can't change the result. The two halves don't feed each other: the second starts
 * from its own fixed figures.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { describe, expect, it } from 'vitest';
import { getDescriptiveText } from './descriptive-text';
import { type HighlightMetricValue, PostGameHighlightsMetricsService } from './metrics-service';

/**
 * Per metric, the first string becomes the file by tier and the second the one by champion. The
 * broken `no JSON` must leave the tier's figures in use, and champion 103's 0 must give way to the
 * tier's 0.01.
 */
const FILES = {
  first_kill_time: ['{"GOLD":{"10":100000,"50":300000,"90":600000}}', 'no JSON'],
  double_kill: ['{"GOLD":{"early":0,"mid":0.2}}', '{"GOLD":{"103":{"mid":0.25}}}'],
  penta_kill: ['{"GOLD":0.01}', '{"GOLD":{"103":0}}'],
};

describe('the figures of a clip', () => {
  // At 100 s the bound of 100000 ms no longer counts as ahead, so 50 is expected; at 700 s all
  // bounds are past, which gives 100 with a reverse of 1.
  it.each<[string, number, object | null]>([
    ['first-kill early-game', 100, { tag: 'first-kill', value: 50, valueReverse: 50, tier: 'GOLD' }],
    ['first-kill early-game', 700, { value: 100, valueReverse: 1 }],
    [
      'double-kill first-kill mid-game',
      100,
      { tag: 'double-kill', value: 25, championId: '103', gamePhase: 'mid' },
    ],
    ['penta-kill late-game', 100, { value: 1, valueReverse: 99 }],
    ['double-kill early-game duel', 100, { tag: 'duel' }],
    ['double-kill duel', 100, { tag: 'duel' }],
    ['triple-kill mid-game teamfight', 100, { tag: 'teamfight' }],
    ['herald-kill first-death mid-game', 100, null],
  ])('%s at %d s', async (tags, time, figures) => {
    const resources = tempFolder();
    for (const [metric, [byTier, byChampion]] of Object.entries(FILES)) {
      const folder = join(resources, 'data/lol-descriptive-text-data', metric, 'v1');
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, 'percentiles_by_tier.json'), byTier!);
      writeFileSync(join(folder, 'percentiles_by_tier_champ.json'), byChampion!);
    }
    // Five seconds either way put the clip's middle exactly at the listed time.
    const clip = { startTime: time - 5, endTime: time + 5, tags: tags.split(' ') };
    const found = await new PostGameHighlightsMetricsService(resources).getMetricValueForHighlight(
      '103',
      'UNRANKED',
      true,
      clip,
    );
    expect(found).toEqual(figures && expect.objectContaining(figures));
  });
});

describe('the sentence', () => {
  // `$&` would insert the matched placeholder if the name served as a plain replacement string.
  // 3725.4 rounds to 3725 s, shown as 01:02:05.
  const metrics: HighlightMetricValue = {
    tag: 'duel',
    tier: 'GOLD',
    timestamp: 3725.4,
    championName: "Kai'Sa $&",
  };
  const texts = (...list: string[]) => list.map((text) => ({ text }));
  const general = {
    positiveIntros: texts('Good.'),
    positiveBodies: texts('Yes.'),
    negativeIntros: texts('Bad.'),
    negativeBodies: [],
  };

  it.each<[string[], boolean, string | undefined]>([
    [
      ['{{tier}}', '{{tier}} {{startTime}} {{championName}}'],
      true,
      "Hi. <span>Gold</span> <span>01:02:05</span> <span>Kai'Sa $&</span>",
    ],
    [['{{value}}', 'In {{tier}}.'], true, 'Hi. In <span>Gold</span>.'],
    [['{{value}}'], true, 'Good. Yes.'],
    [['{{value}}'], false, undefined],
  ])('is chosen from %j', (bodies, isPositive, text) => {
    const descriptiveTexts = { duel: { tag: 'duel', intros: texts('Hi.'), bodies: texts(...bodies) } };
    const result = getDescriptiveText(
      metrics,
      { descriptiveTexts, descriptiveTextsPlaceholders: general },
      isPositive,
    );
    expect(result).toEqual(text ? { text, isPlaceholder: text.startsWith('Good') } : null);
  });
});
