/*
 * Checks on a manual clock that quick deaths stretch the pause before a restart, while a long life
 * between them resets it.
 */
import { expect, test } from 'vitest';
import { ManualClock } from '../../clock/manual-clock';
import { ScriptedScreen } from '../scripted/scripted-screen';
import { KeptPresenter } from './kept-presenter';

test.each([
  ['at once is started ever more seldom', 0, false],
  ['now and then in a long match comes back at once', 120_000, true],
])('a presenter that dies %s', async (_case, lifeMs, isBackAtOnce) => {
  const [clock, screen] = [new ManualClock(), new ScriptedScreen()];
  const bounds = { x: 0, y: 0, width: 1, height: 1 };
  new KeptPresenter(() => screen.open(), clock).arrange([
    { id: 1, bounds, isVisible: true, pointer: 'ignored' },
  ]);
  for (let death = 0; death < 4; death++) {
    screen.emit('died', 'it did not answer');
    // 5000 ms covers each of the first four pauses (200, 1000, 1000, 5000), so a presenter runs
    // again before the next death.
    await clock.advance(5000 + lifeMs);
  }
  screen.emit('died', 'it did not answer');
  // After quick deaths the fifth pause is 30 s, after long lives 200 ms.
  await clock.advance(200);
  expect(screen.isOpen).toBe(isBackAtOnce);
});
