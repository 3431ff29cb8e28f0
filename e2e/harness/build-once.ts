import { buildApp, buildStandIns } from '@corvantile/tools/build/bundles';
import { BUILT_APP, BUILT_STAND_INS } from './built';

/** Runs once before all stories; each then lays out a copy of its own. */
export async function setup(): Promise<void> {
  await Promise.all([buildApp(BUILT_APP), buildStandIns(BUILT_STAND_INS)]);
}
