import { followKeyboard } from '@corvantile/corv-shared/common/utils/hotkeys';
import { getLogger } from './core/logger/logger';
import { LoggingCategory } from './core/logger/logging-category';
import { migrateEarlierEdition } from './migration/migrate-earlier-edition';
import { registerServices } from './register-services';
import { runControllers } from './run-controllers';
import { CoreKey } from './service-keys';
import type { StartContext } from './start-context';

/** From an empty registry to a running app. The first failure of any stage ends it, unchanged. */
export async function bootstrap(context: StartContext): Promise<void> {
  const { registry, envTable, quitting } = context;
  const runtime = registry.resolve(CoreKey.Runtime);
  performance.mark('common:bootstrap');
  const [system, clock] = [registry.resolve(CoreKey.System), registry.resolve(CoreKey.Clock)];
  followKeyboard((code) => system.native.keyCharacter(code));
  await migrateEarlierEdition({ runtime, system, clock, envTable });
  quitting.throwIfAborted();
  await registerServices(context);
  quitting.throwIfAborted();
  performance.mark('common:services:initialized');
  await runControllers(context);
  performance.mark('common:controllers:initialized');
  getLogger(LoggingCategory.Background).info('App started', { version: runtime.app.version });
}
