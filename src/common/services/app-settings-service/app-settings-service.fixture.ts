import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { AppSettingsServiceImpl } from './app-settings-service.impl';

/** The real service, started on the runtime's user-data folder. The start takes so long when the file is held. */
export async function startedSettings(
  { bus, clock, own }: ReturnType<typeof testBed>,
  runtime: Runtime,
  startMs = 0,
) {
  const settings = own(
    new AppSettingsServiceImpl(bus, testEnv({ APP_LOGGING_LEVEL: 'info' }), runtime, clock, []),
  );
  await Promise.all([settings.init(), clock.advance(startMs)]);
  return settings;
}
