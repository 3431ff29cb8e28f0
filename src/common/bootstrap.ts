import { getLogger } from './core/logger/logger';
import { LoggingCategory } from './core/logger/logging-category';
import { registerServices } from './register-services';
import { runControllers } from './run-controllers';
import { CoreKey } from './service-keys';
import type { StartContext } from './start-context';

/** From an empty registry to a running app. The first failure of any stage ends it, unchanged. */
export async function bootstrap(context: StartContext): Promise<void> {
  const runtime = context.registry.resolve(CoreKey.Runtime);
  performance.mark('common:bootstrap');

  // SLOT updates: electronMigration

  await registerServices(context);
  performance.mark('common:services:initialized');
  await runControllers(context);
  performance.mark('common:controllers:initialized');
  getLogger(LoggingCategory.Background).info('App started', { version: runtime.app.version });
}
