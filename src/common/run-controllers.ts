/*
 * Brings the app up on one shared registry: the game side first, then the memory monitor, then the
 * background controller. Game data events that arrive during the wait for the game controller are
 * held in an array and handed to the uploader once it exists. The quitting signal is checked after
 * the game controller's run and again before the memory monitor, so an aborted start throws before
 * more is built.
 */
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameDataEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { BackgroundControllerImpl } from './controllers/background-controller/background-controller.impl';
import { resolveBackgroundServices } from './controllers/background-controller/background-services';
import { GameControllerImpl } from './controllers/game-controller/game-controller.impl';
import { GameEventUploadControllerImpl } from './controllers/game-event-upload-controller/game-event-upload-controller.impl';
import { MemoryMonitorControllerImpl } from './controllers/memory-monitor-controller/memory-monitor-controller.impl';
import { CommonServiceKey as Key, CoreKey } from './service-keys';
import type { StartContext } from './start-context';

/** The controllers in their start order; the last one opens the first window. */
export async function runControllers(context: StartContext): Promise<void> {
  const { registry } = context;
  await runGameControllers(context);
  context.quitting.throwIfAborted();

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

  // This constructor takes one object of resolved services instead of a list of keys, so it goes
  // through a factory and not through `make`.
  registry.addFactory(
    Key.BackgroundController,
    () => new BackgroundControllerImpl(resolveBackgroundServices(registry)),
  );
  await registry.resolve(Key.BackgroundController).run(context.earlyStarts);
}

async function runGameControllers({ registry, games, quitting }: StartContext): Promise<void> {
  // A match that is already under way is served while the game controller still waits for the manifest list.
  const earlyEvents: GameDataEvent[] = [];
  // `using` removes the listener when the function is left, by a throw as well.
  using _gathering = registry
    .resolve(Key.CommonEventBus)
    .addEventListener(DesktopEventBusKeys.GAME_DATA_EVENT, (event) => earlyEvents.push(event));
  await registry.make(Key.GameController, GameControllerImpl, CoreKey.Registry).run(games);
  quitting.throwIfAborted();
  const uploader = registry.make(
    Key.GameEventUploadController,
    GameEventUploadControllerImpl,
    Key.CommonEventBus,
    Key.AuthService,
    Key.AccountService,
    Key.EnvService,
    CoreKey.Runtime,
    CoreKey.Clock,
  );
  // Nothing is awaited between the making of the uploader and this loop, so no other task runs in
  // between. The events go over in the order of their arrival.
  for (const event of earlyEvents) uploader.receive(event);
}
