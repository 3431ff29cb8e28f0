/** With these the app's executable runs a script instead of the app. */
const SCRIPT_MODE = { CORVANTILE_RUN_AS_SCRIPT: '1', NODE_OPTIONS: '' };

export function updaterEnvironment(): NodeJS.ProcessEnv {
  return { ...process.env, ...SCRIPT_MODE, PACKAGED: undefined };
}

export function appEnvironment(): NodeJS.ProcessEnv {
  const env = updaterEnvironment();
  for (const name of [...Object.keys(SCRIPT_MODE), 'SYSTEM_PROXY']) delete env[name];
  return env;
}
