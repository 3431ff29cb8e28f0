// oxlint-disable no-unused-vars -- SLOT
import { GameControllerImpl } from './controllers/game-controller/game-controller.impl';
import { GameEventUploadControllerImpl } from './controllers/game-event-upload-controller/game-event-upload-controller.impl';
import { CommonServiceKey as Key, CoreKey } from './service-keys';
import type { StartContext } from './start-context';

/** The controllers in their start order; the last one opens the first window. */
export async function runControllers({ registry, games }: StartContext): Promise<void> {
  await registry.make(Key.GameController, GameControllerImpl, CoreKey.Registry).run(games);
  registry.make(
    Key.GameEventUploadController,
    GameEventUploadControllerImpl,
    Key.CommonEventBus,
    Key.AuthService,
    Key.EnvService,
    CoreKey.Runtime,
    CoreKey.Clock,
  );

  // SLOT MemoryMonitorController, BackgroundController (awaited)
}
