/*
 * Runs enrichTeamComposition on a small fixed set and compares the records it returns. The enrich
 * helper supplies the lookups, so each test gives only the raw fields it is about. The cases go
 * from a board with gaps, through summoned units and a full guide, to a composition with almost no
 * data. Slugs such as "nobody" and "unknown" stand for records that the set lacks.
 */
import { expect, test } from 'vitest';
import { DEFAULT_GAME_SET } from '../../types/game-set';
import { at, bySlugs, slugs, SMALL_SET, SOURCES } from '../small-set.fixture';
import { getEmptyCompBuilderState } from './board';
import { enrichTeamComposition, type EnrichmentInput, type RawComposition } from './team-composition';

/**
 * The spreads come last on purpose: raw can replace the default id and slug, and more can replace
 * any source, even the whole composition.
 */
function enrich(raw: Partial<RawComposition>, more: Partial<EnrichmentInput> = {}) {
  const { playStyles, hextechAugmentsDict } = SMALL_SET;
  const beComposition = { id: '1', slug: 'one', ...raw };
  return enrichTeamComposition({ ...SOURCES, playStyles, hextechAugmentsDict, beComposition, ...more });
}

/**
 * One slot for each kind of gap: an item the set lacks on slot 2, a champion without a slot, and
 * on slot 4 a champion the set lacks who holds an item it has.
 */
const formation = {
  positions: [
    at(1, 'bo'),
    at(2, 'ada', ['emblem', 'unknown', 'greatsword'], { level: 3 }),
    at(null, 'cy'),
    at(4, 'nobody', ['slayer']),
  ],
  coreChampions: [at(2, 'ada'), at(null, 'bo'), at(4, 'nobody')],
};

test('champions are listed by items and cost; one that the set lacks keeps only its slot', () => {
  const team = enrich(
    { formation, set: '9-5' },
    { withChampionsLevels: true, getTitleImage: (set, slug) => `${set}/${slug}` },
  );
  // Ada leads because it alone has items; cy and bo have none, so cost decides between them. Cy is
  // listed although it has no slot.
  expect(team.compChampions.map(({ slug, level }) => [slug, level])).toEqual([
    ['ada', 3],
    ['cy', null],
    ['bo', null],
  ]);
  expect(slugs(team.carryChampions)).toEqual(['ada']);
  // The core entry for ada is given without items, so it has no lead here and bo comes first.
  expect(slugs(team.coreChampions)).toEqual(['bo', 'ada']);
  // The board keeps core champions as slots, not slugs. Bo has no slot and is left out, while slot
  // 4 stays although its champion is unknown.
  expect(team.compBuilderState.coreChampions).toEqual(['2', '4']);
  expect(team.compBuilderState.mapState[4]).toMatchObject({ champion: null, items: [{ slug: 'slayer' }] });
  // Only the items of listed champions are counted, so the slayer on slot 4 adds nothing.
  expect(slugs(team.carouselPriority)).toEqual(['sword', 'spatula', 'bow']);
  // The picture is that of the first core champion after sorting, which is bo, though the
  // formation names ada first.
  expect(team.titleImage).toBe('set9-5/bo');
  // Levels are given only on request: the same formation without withChampionsLevels has null.
  expect(enrich({ formation }).compChampions[0]!.level).toBeNull();
});

test("a summoned unit is bound to its champion or comes from a synergy, and its items are the slot's", () => {
  const { compBuilderState, compChampions } = enrich({
    formation: {
      positions: [
        { coordinates: 1, summon: { slug: 'wolf' } },
        { ...at(2, 'ada', ['bow']), summon: { slug: 'orb', items: bySlugs('sword') } },
        { coordinates: 3, summon: { slug: 'unknown' } },
      ],
    },
  });
  // The wolf on slot 1 is bound to ada's slot, which comes later in the list. The orb has no such
  // champion, so its binding is null, and its sword takes the place of ada's bow on the slot.
  expect(compBuilderState.mapState).toMatchObject({
    1: { summonedUnit: { name: 'Wolf' }, summonedUnitBindToSlot: 2 },
    2: {
      champion: { slug: 'ada' },
      summonedUnit: { name: 'Orb' },
      summonedUnitBindToSlot: null,
      items: [{ slug: 'sword' }],
    },
    3: { summonedUnit: null },
  });
  // The bow is still ada's own in the list of champions; only the board's slot shows the summoned
  // unit's items.
  expect(slugs(compChampions[0]!.carryItems)).toEqual(['bow']);
});

test('the guide is resolved as far as the set allows', () => {
  // Several fields force a fallback: "never" is no date, so createdAt counts and 1500 ms become
  // 1.5 seconds. The guide's video has a preview but no address, so the composition's own is
  // taken.
  const team = enrich({
    formation,
    playstyle: 'fast',
    difficulty: 'hard',
    state: 'TFT_COMPOSITION_STATE_PUBLIC',
    updatedAt: 'never',
    createdAt: '1970-01-01T00:00:01.500Z',
    video: { videoURL: 'own' },
    guide: {
      carousel: { items: [] },
      augments: { augments: bySlugs('crown', 'odd', 'purse', 'unknown', 'odds') },
      alternatives: {
        champions: [{ base: bySlugs('ada'), alternative: bySlugs('nobody') }, { base: bySlugs('bo') }],
        items: [
          { champion: { slug: 'bo' }, items: bySlugs('staff') },
          { champion: { slug: 'cy' }, items: bySlugs('rod') },
        ],
      },
      early: { advice: 'Save', formation: { positions: [at(7, 'bo')] } },
      video: { previewURL: 'preview' },
    },
  });
  // Four groups come from four known augments, one in each; the unknown one is dropped.
  expect(team.hextechAugments?.map(({ tier }) => tier)).toEqual(['1', '2', 'hero', null]);
  // The guide's empty carousel list is kept and not replaced by a computed one. Of the two
  // options, bo's has no alternative and goes, while ada's stays with nobody to swap to.
  expect(team).toMatchObject({
    carouselPriority: [],
    championsOptions: [{ fromChampions: [{ slug: 'ada' }], toChampions: [] }],
    championsWithAlternativeItems: [{ slug: 'bo', carryItems: [{ slug: 'staff' }] }],
    earlyGamePlan: { advice: 'Save', mapState: { 7: { champion: { slug: 'bo' } } } },
    playstyle: { label: 'Fast 8' },
    levelling: [{ level: 8 }],
    difficulty: { name: 'Hard', color: '#FF2576' },
    expertVideoGuide: { videoUrl: 'own' },
    lastModified: 1.5,
    isPublished: true,
    isMeta: false,
  });
});

test('a composition with next to nothing is still whole', () => {
  // A style that the set does not know is shown by its slug. Without a state isPublished is null,
  // not false, and the mid game plan has an empty board even though there is no guide.
  expect(enrich({ playstyle: 'secret', difficulty: 'HARD' })).toMatchObject({
    name: '',
    gameSet: DEFAULT_GAME_SET,
    playstyle: { label: 'secret', description: null },
    difficulty: { name: 'Hard', color: '#6b6889' },
    compBuilderState: getEmptyCompBuilderState(),
    midGamePlan: { mapState: getEmptyCompBuilderState().mapState },
    carouselPriority: null,
    hextechAugments: null,
    isPublished: null,
    lastModified: null,
    titleImage: null,
  });
});
