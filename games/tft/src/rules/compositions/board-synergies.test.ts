/*
 * Checks how a board's synergies are counted, on boards that are built from short formations by
 * the same code that reads the backend's. Each row of the table holds a title, a formation and the
 * expected counts as one text, so the order of the synergies is tested along with the numbers.
 */
import { expect, test } from 'vitest';
import { at, SOURCES } from '../small-set.fixture';
import { getSynergiesFromMapState } from './board-synergies';
import { getCompBuilderStateFromFormation, type RawFormation } from './formation';

const boardOf = (formation: RawFormation) =>
  getCompBuilderStateFromFormation(formation, SOURCES).compBuilderState;
const heading = (headlinerSynergy: string) => ({ headlinerSynergy });

// In the headliner row, slot 9 is listed before slot 3, yet slots are read in ascending order, so
// ada's mage wins and goes from 1 to 2. Slots 14 and 15 are the two sides of the border between
// front and back.
test.each<[string, RawFormation, string]>([
  ['nobody', {}, ''],
  [
    'copies count once, their items twice',
    { positions: [at(1, 'bo', ['emblem']), at(2, 'bo', ['emblem'])] },
    'mage 2, knight 1',
  ],
  ['a champion that counts double', { positions: [at(1, 'cy')] }, 'mage 2, knight 1'],
  ['the pair in front', { positions: [at(14, 'xayah-and-rakan')] }, 'altruist 1'],
  ['the pair behind', { positions: [at(15, 'xayah-and-rakan')] }, 'trickshot 1'],
  [
    'only the first headliner',
    { positions: [at(9, 'bo', [], heading('knight')), at(3, 'ada', [], heading('mage'))] },
    'knight 2, mage 2 headliner',
  ],
  ['a chosen synergy', { positions: [at(1, 'bo')], chosen: { slug: 'knight' } }, 'knight 2 chosen'],
  ['a chosen synergy that nobody has', { positions: [at(1, 'bo')], chosen: { slug: 'mage' } }, 'knight 1'],
])('%s', (_, formation, counts) => {
  // A flag that is off yields false or null, which `filter(Boolean)` removes, so only raised flags
  // show up in the text.
  const texts = getSynergiesFromMapState(boardOf(formation)).map(
    ({ synergies, count, isChosen, isHeadlinerSynergy }) =>
      [synergies.slug, count, isChosen && 'chosen', isHeadlinerSynergy && 'headliner']
        .filter(Boolean)
        .join(' '),
  );
  expect(texts.join(', ')).toBe(counts);
});

test('a `cs` that is no list chooses nothing', () => {
  // `as never` gets the number past the type check, to stand for input that does not keep to the
  // type.
  const board = { ...boardOf({ positions: [at(1, 'bo')] }), meta: { cs: 5 as never } };
  expect(getSynergiesFromMapState(board)).toMatchObject([{ count: 1, isChosen: null }]);
});
