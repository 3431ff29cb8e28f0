import { INSTALL_ARG, OCCASIONS, UPDATED_ARG } from '@corvantile/installers/install-request';
import { installUpdate } from './install';
import { runUpdate } from './run-update';
import type { UpdateRun } from './update-run';

/** What the updater was started for; gives its exit code. */
export function serveRequest(args: readonly string[], run: UpdateRun): Promise<number> {
  if (!args.includes(INSTALL_ARG)) return runUpdate(run);
  const request = {
    occasion: OCCASIONS.find((name) => args.includes(name)) ?? 'broken',
    isUnasked: args.includes(UPDATED_ARG),
  };
  // An app of another version may have handed on its own.
  return installUpdate({ ...run, env: { ...run.env, APP_VERSION: undefined } }, request);
}
