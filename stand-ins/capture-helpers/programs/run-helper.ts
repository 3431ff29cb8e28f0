/*
 * Chooses one of five helper roles from the command line and runs its function. The role is
 * settled before `Helper.start`, which needs it to find the faults and label the journal, so an
 * unknown command line throws before anything is noted.
 */
import { FRAME_SOURCE } from '@corvantile/corv-shared/desktop/types/helper-stage';
import type { HelperRole } from '../helper-script';
import { serveCapture } from './capture-server';
import { supplyFrames } from './frame-source';
import { Helper } from './helper';
import { convertClip, inject, testEnvironment } from './short-runs';

const PROGRAMS: Record<HelperRole, (helper: Helper, args: string[]) => unknown> = {
  server: serveCapture,
  test: testEnvironment,
  converter: convertClip,
  injector: inject,
  'frame-source': supplyFrames,
};

/**
 * For `corv-cap.exe` the arguments decide: none is the server, the single word `test` the test,
 * and three the converter.
 */
function roleOf(program: string | undefined, args: string[]): HelperRole {
  if (program === FRAME_SOURCE) return 'frame-source';
  if (program === 'corv-injector.exe' && args.length === 2) return 'injector';
  if (program === 'corv-cap.exe' && args.length === 0) return 'server';
  if (program === 'corv-cap.exe' && args.join() === 'test') return 'test';
  if (program === 'corv-cap.exe' && args.length === 3) return 'converter';
  throw new Error(`no helper takes this command line: ${program} ${args.join(' ')}`);
}

/** Turns this process into the helper that its command line names. */
export async function runHelper(stage: string): Promise<void> {
  // The first two entries are the runtime and the script, so the helper's program name comes
  // third.
  const [program, ...args] = process.argv.slice(2);
  const role = roleOf(program, args);
  await PROGRAMS[role](await Helper.start(stage, role), args);
}
