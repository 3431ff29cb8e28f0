/*
 * Registers the League windows' services and sets them going. `register` ties keys to classes, and
 * `start` resolves the greeter and the window controller and lists both with the client followers,
 * so registration has to come first.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolServiceKey as Key } from '../service-keys';
import { ClientGreeter } from './client-greeter';
import { LolDesktopBridgeServiceImpl } from './lol-desktop-bridge-service';
import { LolWindowControllerImpl } from './lol-window-controller';

/** The main and the live-companion window: when they come up, and what their pages call. */
export const windowsTopic: GameTopic = {
  register(registry) {
    const { AuthService: Auth, WindowsManagerService: Windows, DisplaysService: Displays } = Common;
    // The keys after the class follow the order of its constructor's parameters, as the hand-built
    // copy in windows.test.ts shows. Swapping two of them hands the bridge the wrong service.
    registry.add(
      Key.LolDesktopBridge,
      LolDesktopBridgeServiceImpl,
      Common.AppSettingsService,
      Displays,
      Auth,
      Windows,
      Key.LcuApiService,
      Key.LolGamePathService,
      CoreKey.Runtime,
      CoreKey.System,
      Common.GameManagerService,
    );
    registry.add(
      Key.LolWindowController,
      LolWindowControllerImpl,
      Key.LolEventBus,
      Key.LolDesktopBridge,
      Windows,
      Auth,
      Displays,
      Common.LocalStoreService,
      CoreKey.Clock,
    );
    registry.add(
      Key.ClientGreeter,
      ClientGreeter,
      Key.LolEventBus,
      Windows,
      Auth,
      Key.LcuApiService,
      Key.LolLcStatusService,
      Common.GameManagerService,
      Common.WebAppMail,
    );
  },

  start(registry) {
    const greeter = registry.resolve(Key.ClientGreeter);
    greeter.start();
    // The greeter is already started when it joins, and it joins ahead of the window controller.
    registry.resolve(Key.ClientFollowers).add(greeter);
    registry.resolve(Key.ClientFollowers).add(registry.resolve(Key.LolWindowController));
  },
};
