/*
 * Checks the text, the level and the file name of category logs, from the logger call to the
 * recorded output.
 */
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { getLogger, getNGFLogger, startCategoryLogs } from './logger';

const cyclic: Record<string, unknown> = {};
cyclic.self = cyclic;

test.each([
  [['text', 1, { a: [null] }], '[INFO] [Background] › text 1 {"a":[null]}\n'],
  [['last', undefined], '[INFO] [Background] › last \n'],
  [[Object.assign(new TypeError('bad'), { stack: '' })], '[INFO] [Background] › TypeError: bad\n'],
  [['lost', cyclic], '[INFO] unable stringify the message\n'],
])('line %#', (args, expected) => {
  // The first write opens the category's file and logs the start line ahead of the caller's own.
  getLogger('Background').info(...args);
  expect(loggedText().replace(/\d{4}-\d\d-\d\dT[\d:]{8}\.\d{3}Z /g, '')).toBe(
    `common.log [INFO] [common] › ====== APP STARTED ======\ncommon.log ${expected}`,
  );
});

test('takes its level in any case, formats nothing below it, and refuses an unknown one', () => {
  const lines: string[] = [];
  startCategoryLogs('WARN', () => ({ write: (line) => lines.push(line) }));
  // `toJSON` would add a line of its own if the argument were serialised in spite of the level.
  getLogger().info({ toJSON: () => lines.push('formatted') });
  getLogger().warn('kept');
  // The start line is logged at info level, so it is held back too.
  expect(lines).toEqual([expect.stringContaining('kept')]);
  expect(() => startCategoryLogs('Loud', () => ({ write() {} }))).toThrow('unknown log level Loud');
});

test.each([
  ['../../evil', '.._.._evil.log'],
  ['..', '__.log'],
  ['C:\\x', 'C__x.log'],
  ['  ', 'game.log'],
  ['Common', 'common.log'],
])('the category %j writes to %s', (category, file) => {
  // Makes the `common` provider first, so that `Common` finds it by its lower-case id and takes
  // over its spelling. This call writes nothing, hence opens no file.
  getLogger();
  getNGFLogger(category).info('hello');
  expect(loggedText().split(' ')[0]).toBe(file);
});
