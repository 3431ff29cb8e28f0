/*
 * Checks the text form of a board from both sides: exact codes for known boards, and what the
 * decoder makes of empty, broken or partly readable ones. Boards are built from formations on a
 * small fixture set, and the expected codes are put together by hand from plain chunks, so a
 * change of the chunk layout shows up here. The round trip runs through percent-encoding as well,
 * as a link would carry the code.
 */
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import LZString from 'lz-string';
import { expect, onTestFinished, test, vi } from 'vitest';
import { getEmptyCompBuilderState } from '../rules/compositions/board';
import { getCompBuilderStateFromFormation, type RawFormation } from '../rules/compositions/formation';
import { at, SMALL_SET, SOURCES } from '../rules/small-set.fixture';
import type { GameSet } from '../types/game-set';
import { decodeCompBuilderState, encodeCompBuilderState } from './board-code';

const boardOf = (formation: RawFormation) =>
  getCompBuilderStateFromFormation(formation, SOURCES).compBuilderState;
/**
 * An empty part stays an empty string instead of being compressed, just as the encoder leaves out
 * an empty core list or meta record.
 */
const codeOf = (...parts: string[]) => parts.map((part) => part && LZString.compressToBase64(part)).join('~');
const decode = (code: string, set: GameSet = 'set14') =>
  decodeCompBuilderState(code, set, SMALL_SET.connectedChampions, SMALL_SET.gameItems, [
    { id: 7, slug: 'wolf', name: 'Wolf' },
  ]);

test.each([
  ['set14', {}, '0e05000a14ff'],
  ['set14', { hasAnomaly: true }, '0e05010a14ff'],
  ['set15', { hasPowerUp: true }, '0e0500010a14ff'],
  ['set10', { headlinerSynergy: 'mage' }, '0e05010a14ff'],
  ['set10', {}, '0e05ff0a14ff'],
] as const)('in %s a champion with %j is %s, and comes back from a link', (set, more, chunk) => {
  // The summon is listed first, yet its chunk comes after the dot. In the champion's chunk 0a is
  // the sword, 14 the bow and ff the empty third item place; set15 has one byte more than the
  // other sets.
  const board = boardOf({
    positions: [{ coordinates: 10, summon: { slug: 'wolf' } }, at(3, 'ada', ['sword', 'bow'], more)],
    coreChampions: [at(3, 'ada')],
    chosen: { slug: 'mage' },
  });
  const code = encodeCompBuilderState(board, set);
  expect(code).toBe(codeOf(`${chunk}.0a0703ffffff`, '3', '{"cs":["mage"]}'));
  expect(decode(encodeURIComponent(code), set)).toEqual(board);
});

test('a fourth item and a champion without stars are not written', () => {
  // Three bows fill the item places as 141414, so the sword is dropped. A meta record with nothing
  // but nulls becomes an empty part.
  const positions = [at(1, 'cy', ['bow', 'bow', 'bow', 'sword']), at(2, 'bo', [], { level: null })];
  expect(encodeCompBuilderState({ ...boardOf({ positions }), meta: { cs: null } }, 'set14')).toBe(
    codeOf('060000141414.', '', ''),
  );
});

test.each([
  '',
  codeOf('.', '', ''),
  'AAAA~AAAA~AAAA',
  '!~?~*',
  'zzzzzzzz~////~====',
  codeOf('.', 'x~30', '{'),
  codeOf('.', '', '5'),
])('%j is the empty board', (code) => {
  expect(decode(code)).toEqual(getEmptyCompBuilderState());
});

test('what can be read of a damaged code is kept', () => {
  const error = vi.spyOn(Logger, 'error').mockReturnValue();
  onTestFinished(() => error.mockRestore());
  // Hex 63 is 99, which no champion has, so the first chunk is logged and skipped. In the second,
  // item 63 is unknown and ZZ is no number, which leaves the sword. The third breaks off after its
  // champion and still counts.
  const board = decode(codeOf('0663000a14ff0E0600630AZZ1205', '0~3~29', '{"cs":5}'));
  expect(error).toHaveBeenCalledExactlyOnceWith('Unable to find champion or summon from map state 99, null');
  expect(Object.values(board.mapState).filter(({ champion }) => champion)).toMatchObject([
    { id: '3', champion: { slug: 'bo' }, items: [{ slug: 'sword' }] },
    { id: '4', champion: { slug: 'ada' }, items: [], hasAnomaly: false },
  ]);
  // Core slot 29 lies beyond the board and goes, while slot 0 stays. A `cs` of 5 is removed, but
  // the record around it survives.
  expect([board.coreChampions, board.meta]).toEqual([['0', '3'], {}]);
  expect(() => decode('%')).toThrow(URIError);
  expect(Object.keys(decode('', 'set1').mapState)).toHaveLength(21);
});
