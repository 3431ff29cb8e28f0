/*
 * Small helpers build the champions, augments, game plans and compositions that the tests send
 * through the two entry points. The tables fix the order in which a found list is completed, and
 * the way that the round decides matches and tag. Three compositions are shared by the tests, so a
 * change to one of them shifts the expected slugs in several places.
 */
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { expect, onTestFinished, test, vi } from 'vitest';
import { getCompRecommendations, getRandomSTierComp } from './recommendations';

const champions = (slugs: string) => slugs.split(' ').map((slug) => ({ slug }) as TftConnectedChampion);
const augment = (slug: string, more?: Partial<TftAugment>): TftAugment => ({
  slug,
  name: slug,
  gameSet: 'set18',
  ...more,
});
/**
 * Slot 0 holds null, so matching must cope with an empty slot: 'early a' gives null, early, a.
 */
const plan = (slugs: string) => ({
  mapState: Object.fromEntries([null, ...champions(slugs)].map((champion, slot) => [slot, { champion }])),
});

const comp = (slug: string, tier: string, augments?: string[]) =>
  ({
    slug,
    tier,
    compChampions: champions('a b c d'),
    earlyGamePlan: plan('early a'),
    midGamePlan: plan('mid'),
    hextechAugments: augments && [{ items: augments.map((name) => augment(name)) }],
  }) as unknown as TeamComposition;

/**
 * The lower case 's' of `best` shows that the case of a tier is ignored, while `built` of tier A
 * can only come in by its augment.
 */
const [found, best, built] = [comp('found', 'S', ['gold']), comp('best', 's'), comp('built', 'A', ['oath'])];
const OATH = [augment('gold'), augment('oath', { isBuildAround: true })];

// With `found` in the list, `best` is the one candidate left for the draw, so these rows are
// stable without a mocked random.
test.for([
  ['stands between the two added ones', [found], OATH, ['built', 'found', 'best']],
  ['gets no build-around one without its augment', [found], [augment('oath')], ['found', 'best']],
  ['gets no random one when it has all of tier S', [found, best], null, ['found', 'best']],
  ['gets no random one when it is empty', [], OATH, ['built']],
  ['stays absent', undefined, OATH, undefined],
] as const)('a list that was found %s', ([, list, picked, expected]) => {
  const compositions = list && [...list];
  const data = { compositionsByChampions: compositions, compositionsByAugments: compositions };
  const result = getCompRecommendations(data, [found, best, built], '4-1', picked);
  for (const entries of [result?.recommendationsByChampions, result?.recommendationsByAugments])
    expect(entries?.map((entry) => entry.comp.slug)).toEqual(expected);
});

// Matches keep the order of the owned champions, and three of them outside the early rounds earn
// no tag.
test.for([
  ['3-2', 'mid other a early', 'mid a early', 'early_game'],
  ['3-3', 'mid early a b c', 'a b c', null],
  ['4-1', 'd c b a', 'd c b a', 'top'],
  [null, 'early a', 'a', null],
] as const)('in round %s, of "%s" match "%s", tagged %s', ([round, owned, matched, tag]) => {
  const data = { compositionsByChampions: [found], champions: champions(owned) };
  expect(getCompRecommendations(data, [], round, null)?.recommendationsByChampions).toEqual([
    { comp: found, champions: champions(matched), tag },
  ]);
});

test('an augment matches when the composition uses it and its set is known', () => {
  const augments = [augment('gold'), augment('gold', { gameSet: 'set99' }), augment('oath')];
  const result = getCompRecommendations({ compositionsByAugments: [found, best], augments }, [], null, null);
  expect(result?.recommendationsByAugments?.map((entry) => entry.augments)).toEqual([
    [{ name: 'gold', gameSet: 'set18' }],
    [],
  ]);
});

test('the random choice reaches the first and the last candidate', () => {
  // The candidates are found and best, so 0 gives index 0 and 0.999 * 2 = 1.998 gives index 1.
  const random = vi.spyOn(Math, 'random').mockReturnValueOnce(0).mockReturnValueOnce(0.999);
  onTestFinished(() => random.mockRestore());
  const draw = () => getRandomSTierComp([], [found, built, best]);
  expect([draw(), draw()]).toEqual([found, best]);
});
