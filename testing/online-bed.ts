import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { startStandIns } from '@corvantile/stand-ins/deployment';
import { tempFolder } from './temp-folder';
import { testBed } from './test-bed';
import { testEnv } from './test-env';

/** A test bed with the stand-ins, and an environment that points at them. */
export async function onlineBed(envOverrides: Record<string, string> = {}) {
  const runtime = new ScriptedRuntime(tempFolder());
  const bed = testBed();
  const standIns = bed.own(await startStandIns('no pages'));

  return { ...bed, standIns, runtime, env: testEnv({ ...standIns.env, ...envOverrides }) };
}
