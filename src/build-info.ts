import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { EnvTable } from '@corvantile/common/utils/env';
import { parseJson } from '@corvantile/framework/text/json';
import type { BuildFacts } from '@corvantile/platform/runtime/app.types';

/** `build-info.json`, which the build writes beside the main script. */
interface BuildInfo extends Omit<BuildFacts, 'appFolder'> {
  RAW_ENV_OBJ: EnvTable;
}

/** What the build fixed: who the app is, and the environment table of its deployment. */
export function readBuildInfo(appFolder: string): { build: BuildFacts; envTable: EnvTable } {
  const info = parseJson(readFileSync(join(appFolder, 'build-info.json'), 'utf8')) as BuildInfo;
  const { name, version, isPackaged, RAW_ENV_OBJ } = info;
  return { build: { name, version, appFolder, isPackaged }, envTable: RAW_ENV_OBJ };
}
