/*
 * Two questions wait on one SyncAnswers: the lost one fails at a leaving check, and the other
 * still gets its late answer.
 */
import { expect, test } from 'vitest';
import { SyncAnswers } from './sync-answers';

test('a page that is leaving does not wait out the limit for a question that was lost', async () => {
  const answers = new SyncAnswers();
  const staying = answers.take('late', () => false);

  await expect(answers.take('lost', () => true)).rejects.toThrow('leaving page');

  answers.put('late', 'welcome');
  expect(await staying).toBe('welcome');
});
