import type { EventKey } from '@corvantile/framework/keys';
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

  /** A list that grows by the payload of every event of this type. */
  function heard<Args extends unknown[]>(type: EventKey<Args>): Args[0][] {
    const payloads: Args[0][] = [];
    bed.own(bed.bus.addEventListener(type, (...args) => payloads.push(args[0])));
    return payloads;
  }

  return { ...bed, standIns, runtime, heard, env: testEnv({ ...standIns.env, ...envOverrides }) };
}
