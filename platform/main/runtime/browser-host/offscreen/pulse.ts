import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

const PERIOD_MS = 500;
/** Stories set it, to wait longer for a page on a busy machine. */
const HUNG_AFTER_MS = Number(process.env['CORVANTILE_OVERLAY_HUNG_AFTER_MS']) || 1000;
/** Counted in periods rather than in time, so that a pause of this process is no hang of the page. */
const SILENT_PERIODS = Math.ceil(HUNG_AFTER_MS / PERIOD_MS);

/** Tells within a second and a half that a page or its browser has stopped answering, and when it answers again. */
export function watchPulse(session: Session, onChange: (isBeating: boolean) => void): Disposable {
  let isAsking = false;
  let silentPeriods = 0;
  let isEnded = false;
  const onAnswer = () => {
    if (silentPeriods >= SILENT_PERIODS && !isEnded) onChange(true);
    isAsking = false;
    silentPeriods = 0;
  };
  const timer = realTime.every(PERIOD_MS, () => {
    if (isAsking) return ++silentPeriods === SILENT_PERIODS && onChange(false);
    isAsking = true;
    // The cheapest command that needs the page's own thread. A crash, which refuses it, is told on its own way.
    return session.send('Runtime.releaseObjectGroup', { objectGroup: 'pulse' }).then(onAnswer, () => {});
  });
  return {
    [Symbol.dispose]() {
      isEnded = true;
      timer[Symbol.dispose]();
    },
  };
}
