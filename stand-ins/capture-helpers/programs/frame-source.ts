import {
  type FrameSourceReport,
  StageEntry,
  type StageScreen,
} from '@corvantile/corv-shared/desktop/types/helper-stage';
import type { Helper } from './helper';

/** "Recognises" what the stage's screen shows, once per period. */
export function supplyFrames(helper: Helper, [period]: string[]): void {
  const report = (line: FrameSourceReport) => helper.print(line);
  setInterval(() => {
    const startedAt = performance.now();
    const { width, height, lines, problem } = helper.read<StageScreen>(StageEntry.Screen);
    if (problem) void report({ problem });
    if (!lines) return;
    const frame = { timestamp: Date.now(), width, height, lines };
    void report({ frame, processingMs: performance.now() - startedAt }).then(() => helper.note('frame'));
  }, Number(period));
  // It stands for a module within the app, so it does not outlive the app.
  process.stdin.on('end', () => process.exit()).resume();
}
