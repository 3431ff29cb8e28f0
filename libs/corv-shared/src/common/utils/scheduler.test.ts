/*
 * Drives the scheduler with a clock that the tests advance by hand and a task that stays
 * unfinished until finishRun is called, so the time between runs can be checked to the
 * millisecond.
 */
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import { type ScheduledTask, Scheduler } from './scheduler';

/**
 * finishRun calls the callback given to the latest run, and does nothing before the first one.
 */
function started(interval: number | null, execOnStart = false) {
  const { clock, own } = testBed();
  const task = vi.fn<ScheduledTask>();
  const logger = { info: vi.fn(), debug: vi.fn(), warn: vi.fn() };
  const scheduler = own(new Scheduler(clock, interval, task, logger, execOnStart));
  scheduler.start();
  const finishRun = (shouldStop?: boolean) => task.mock.lastCall?.[0](shouldStop);
  return { clock, task, logger, scheduler, finishRun };
}

test('the interval counts from the end of a run', async () => {
  const { clock, task, scheduler, finishRun } = started(1000);
  await clock.advance(5000);
  expect(scheduler.isStarted()).toBe(true);
  finishRun();
  await clock.advance(999);
  expect(task).toHaveBeenCalledTimes(1);
  await clock.advance(1);
  expect(task).toHaveBeenCalledTimes(2);
});

// The timer set at 0 is due at 1000. Finishing at 600 replaces it with one due at 1600, so at 1599
// the task has still run only once.
test('a second start runs nothing, and the first run re-arms the one timer', async () => {
  const { clock, task, logger, scheduler, finishRun } = started(1000, true);
  scheduler.start();
  expect(logger.debug).toHaveBeenCalledWith('Unable to start scheduler - already started');
  await clock.advance(600);
  finishRun();
  await clock.advance(999);
  expect(task).toHaveBeenCalledTimes(1);
});

// After the owner's stop, the late finishRun(false) finds no timer and must not arm a new one.
test.each(['the task', 'its owner'])('stopped by %s during a run, nothing follows', async (who) => {
  const { clock, task, scheduler, finishRun } = started(1000);
  await clock.advance(1000);
  if (who === 'its owner') scheduler.stop();
  finishRun(who === 'the task');
  await clock.advance(5000);
  expect(scheduler.isStarted()).toBe(false);
  expect(task).toHaveBeenCalledTimes(1);
});

test('without an interval it runs once and never counts as started', () => {
  const { task, logger, scheduler } = started(null, true);
  scheduler.stop();
  expect(task).toHaveBeenCalledTimes(1);
  expect(logger.warn).toHaveBeenCalledWith('Unable to stop scheduler - not started');
});
