/*
 * Names the app's environments, as a table and its union type.
 */
import type { EnumValue } from '../utils/enums';

export const AppEnv = {
  PROD: 'prod',
  STG: 'stg',
  DEV: 'dev',
} as const;
export type AppEnv = EnumValue<typeof AppEnv>;
