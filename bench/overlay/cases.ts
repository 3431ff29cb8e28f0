import { setTimeout as delay } from 'node:timers/promises';
import { median, printFigure, printRatio } from '../figures';
import { type DrawnPage, startBareScreencast } from './bare-screencast';
import { costOf } from './cpu-time';
import { SPIN_FOR_EVER, switchLamp } from './page';

const CHANGES = 14;
/** Far enough apart that no change is paced as part of an animation. */
const CHANGE_EVERY_MS = 700;
/** A browser is busy with itself for a while after its start. */
const WARM_UP_MS = 8000;
const WATCH_MS = 6000;

/** An overlay that shows `PAGE` over a focused game of `SIZE`, through one of the presenters. */
export interface OverlayRig extends DrawnPage {
  /** How many frames the page has sent so far. */
  frames(): Promise<number>;
  /** Settles as soon as the screen shows the lamp in this colour. */
  showsLamp(isRed: boolean): Promise<void>;
}

/** An even number of changes, so that the lamp ends blue as it began. */
async function switchRepeatedly(
  page: DrawnPage,
  after?: (isRed: boolean, since: number) => Promise<unknown>,
) {
  for (let change = 0; change < CHANGES; change++) {
    const [isRed, since] = [change % 2 === 0, performance.now()];
    await Promise.all([page.evaluate(switchLamp(isRed)), after?.(isRed, since), delay(CHANGE_EVERY_MS)]);
  }
}

/** Milliseconds of processor time for one small change, beyond what standing still costs. */
async function costOfChange(page: DrawnPage): Promise<{ idleCores: number; changeMs: number }> {
  const idle = await costOf(page.pids, () => delay(WATCH_MS));
  const busy = await costOf(page.pids, () => switchRepeatedly(page));
  return { idleCores: idle.cores, changeMs: (busy.cpuMs - idle.cores * busy.elapsedMs) / CHANGES };
}

export async function measureOverlay(rig: OverlayRig): Promise<void> {
  await using bare = await startBareScreencast();
  await rig.showsLamp(false);
  const framesBefore = await rig.frames();
  await delay(WARM_UP_MS);
  printFigure('an overlay that stands still', 'frames', (await rig.frames()) - framesBefore, '0');

  const latencies: number[] = [];
  await switchRepeatedly(rig, async (isRed, since) => {
    await rig.showsLamp(isRed);
    latencies.push(performance.now() - since);
  });
  await switchRepeatedly(bare);
  const [ours, floor] = [await costOfChange(rig), await costOfChange(bare)];
  printFigure('an overlay that stands still', 'cores', ours.idleCores);
  printRatio('a lone small change', 'ms of CPU', ours.changeMs, {
    name: 'a bare screencast frame, decoded',
    value: floor.changeMs,
    aim: 1.5,
  });
  printFigure('until it is on the screen', 'ms', median(latencies), 'under 100');

  await rig.evaluate(SPIN_FOR_EVER);
  await delay(1000);
  const { cores } = await costOf(rig.pids, () => delay(WATCH_MS));
  printFigure('an endless animation', 'cores', cores, 'under 0.6');
}
