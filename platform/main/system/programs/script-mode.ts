/**
 * The environment in which the app's executable runs the script named by its first argument instead
 * of the app. The watchdog, which imports nothing of ours, knows the same name.
 */
export const SCRIPT_MODE_ENV = { CORVANTILE_RUN_AS_SCRIPT: '1', NODE_OPTIONS: '' } as const;
