import { GameControllerImpl } from './controllers/game-controller/game-controller.impl';
import { GameEventUploadControllerImpl } from './controllers/game-event-upload-controller/game-event-upload-controller.impl';
import { BackgroundControllerImpl } from './controllers/background-controller/background-controller.impl';
import { resolveBackgroundServices } from './controllers/background-controller/background-services';
import { MemoryMonitorControllerImpl } from './controllers/memory-monitor-controller/memory-monitor-controller.impl';
import { CommonServiceKey as Key, CoreKey } from './service-keys';
import type { StartContext } from './start-context';

/** The controllers in their start order; the last one opens the first window. */
export async function runControllers({ registry, games, quitting }: StartContext): Promise<void> {
  await registry.make(Key.GameController, GameControllerImpl, CoreKey.Registry).run(games);
  quitting.throwIfAborted();
  registry.make(
    Key.GameEventUploadController,
    GameEventUploadControllerImpl,
    Key.CommonEventBus,
    Key.AuthService,
    Key.EnvService,
    CoreKey.Runtime,
    CoreKey.Clock,
  );

  registry
    .make(
      Key.MemoryMonitorController,
      MemoryMonitorControllerImpl,
      Key.WindowsManagerService,
      Key.OverlayManagerService,
      Key.AccountService,
      CoreKey.Runtime,
      CoreKey.Clock,
    )
    .run();

  registry.addFactory(
    Key.BackgroundController,
    () => new BackgroundControllerImpl(resolveBackgroundServices(registry)),
  );
  await registry.resolve(Key.BackgroundController).run();
}
