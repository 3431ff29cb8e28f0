import { dispose } from '@corvantile/framework/disposable';
import type { Point } from '@corvantile/framework/geometry';
import { throttle } from '@corvantile/framework/time/throttle';
import type { Timers } from '@corvantile/framework/time/waits';
import type { PointerReport } from '../../presenter.types';

const IDLE_MOVE_MS = 250;

/**
 * Thins out the moves over the bare game. A player's pointer never rests, and each report costs a question to the
 * page, though no click can be taken where nothing is drawn. The last move always gets through.
 */
export function pointerSieve(
  clock: Timers,
  isDrawnAt: (point: Point) => boolean,
  pass: (report: PointerReport) => void,
): (report: PointerReport) => void {
  const passIdly = throttle(clock, IDLE_MOVE_MS, pass);
  let takenButtons = 0;
  return (report) => {
    if (report.type === 'move' && takenButtons === 0 && !isDrawnAt(report)) return passIdly(report);
    if (report.type === 'down') takenButtons++;
    if (report.type === 'up') takenButtons--;
    dispose(passIdly);
    pass(report);
  };
}
