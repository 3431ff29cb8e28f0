import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { System } from '@corvantile/platform/system/system.types';
import type { AccountService } from '../../services/account-service/account-service.types';
import type { AppSettingsService } from '../../services/app-settings-service/app-settings-service.types';
import type { AuthService } from '../../services/auth-service/auth-service.types';
import type { EnvService } from '../../services/env-service/env-service.types';
import type { GameManagerService } from '../../services/game-manager-service/game-manager-service.types';
import type { LogsService } from '../../services/logs-service/logs-service.types';
import type { MixpanelService } from '../../services/mixpanel-service/mixpanel-service.types';
import type { StoreService } from '../../services/store-service/store-service.types';
import type { UpdateService } from '../../services/update-service/update-service.types';
import type { UserDeliveryService } from '../../services/user-delivery-service/user-delivery-service.types';
import type { WebAppMail } from '../../services/web-app-mail/web-app-mail';
import type { WindowsManagerService } from '../../services/windows-manager-service/windows-manager-service.types';

/**
 * What the app does outside its windows: the tray, the idle signal, second starts and their links, the log-in
 * item, and what follows a sign-in or a sign-out. All of it is set up when the controller is made.
 */
export interface BackgroundController {
  /** Shows the first window, unless the app was started for a game, and serves the second starts that came early. */
  run(earlyStarts?: readonly string[][]): Promise<void>;
}

export interface BackgroundServices {
  runtime: Runtime;
  system: System;
  clock: Clock;
  env: EnvService;
  windows: Pick<
    WindowsManagerService,
    | 'getActiveWindow'
    | 'isOpened'
    | 'restore'
    | 'restoreUnasked'
    | 'bringToFront'
    | 'changeActiveWindowByGame'
  >;
  games: Pick<GameManagerService, 'hasRunningGame'>;
  bus: BaseEventBus;
  mail: Pick<WebAppMail, 'dispatchEvent'>;
  logs: LogsService;
  account: Pick<AccountService, 'setData'>;
  auth: Pick<AuthService, 'finishAuth'>;
  settings: Pick<AppSettingsService, 'get' | 'set'>;
  localStore: Pick<StoreService, 'get' | 'set'>;
  updates: Pick<UpdateService, 'checkAndEmitPopupInfo'>;
  userDelivery: Pick<UserDeliveryService, 'run'>;
  analytics: Pick<MixpanelService, 'onBeforeQuit'>;
}
