import { SystemClock } from '../../clock/system-clock';

/** The browser lives in real time: a story that moves the app's clock must not make it look hung. */
export const realTime = new SystemClock();
