import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { service } from '@corvantile/framework/keys';
import type { Clock } from '@corvantile/framework/time/clock';
import type { CapturePlatform } from '@corvantile/platform/capture/capture-platform.types';
import type { OverlayPlatform } from '@corvantile/platform/overlay/overlay-platform.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { System } from '@corvantile/platform/system/system.types';
import type { BackgroundController } from './controllers/background-controller/background-controller.types';
import type { GameController } from './controllers/game-controller/game-controller.types';
import type { GameEventUploadController } from './controllers/game-event-upload-controller/game-event-upload-controller.types';
import type { MemoryMonitorController } from './controllers/memory-monitor-controller/memory-monitor-controller.types';
import type { MainEventBus } from './core/event-bus/main-event-bus';
import type { ManifestRegistry } from './core/manifests/manifest-registry';
import type { Registry } from './core/registry/registry';
import type { AccountService } from './services/account-service/account-service.types';
import type {
  AppSettingsService,
  GameSettings,
} from './services/app-settings-service/app-settings-service.types';
import type { AuthService } from './services/auth-service/auth-service.types';
import type { DesktopBridgeService } from './services/desktop-bridge-service/desktop-bridge-service.types';
import type { DisplaysService } from './services/displays-service/displays-service.types';
import type { DocumentStoreService } from './services/document-store-service/document-store-service.types';
import type { EnvService } from './services/env-service/env-service.types';
import type { FeatureFlagsService } from './services/feature-flags-service/feature-flags-service.types';
import type { GameEventService } from './services/game-event-service/game-event-service.types';
import type { GameManagerService } from './services/game-manager-service/game-manager-service.types';
import type { GqlApiService } from './services/gql-api-service/gql-api-service.types';
import type { I18nService } from './services/i18n-service/i18n-service.types';
import type { IterableService } from './services/iterable-service/iterable-service.types';
import type { LogsService } from './services/logs-service/logs-service.types';
import type { MixpanelService } from './services/mixpanel-service/mixpanel-service.types';
import type { OverlayManagerService } from './services/overlay-manager-service/overlay-manager-service.types';
import type { PlatformService } from './services/platform-service/platform-service.types';
import type { StoreService } from './services/store-service/store-service.types';
import type { UpdateService } from './services/update-service/update-service.types';
import type { UserDeliveryService } from './services/user-delivery-service/user-delivery-service.types';
import type { VideoCaptureService } from './services/video-capture-service/video-capture-service.types';
import type { WebAppMail } from './services/web-app-mail/web-app-mail';
import type { WindowsBridgeService } from './services/windows-bridge-service/windows-bridge-service.types';
import type { WindowsManagerService } from './services/windows-manager-service/windows-manager-service.types';
import type { AppStateStorage } from './storages/app-state-storage/app-state-storage.types';

/** What exists before the first service: the layer under the app, and the registry itself. */
export const CoreKey = {
  Runtime: service<Runtime>('runtime'),
  Overlay: service<OverlayPlatform>('overlay-platform'),
  System: service<System>('system'),
  Capture: service<CapturePlatform>('capture-platform'),
  Clock: service<Clock>('clock'),
  Registry: service<Registry>('registry'),
  Manifests: service<ManifestRegistry>('manifest-registry'),
  /** The defaults of each built-in game's settings. */
  GameSettings: service<readonly GameSettings[]>('game-settings'),
  /** The common bus with what only the start of a game module needs. */
  MainEventBus: service<MainEventBus>('main-event-bus'),
} as const;

/** Keys typed `never` are reserved: nothing is registered under them. */
export const CommonServiceKey = {
  OverlayManagerService: service<OverlayManagerService>('OverlayManagerService'),
  GameEventService: service<GameEventService>('GameEventService'),
  BridgeService: service<WindowsBridgeService>('BridgeService'),
  I18n: service<I18nService>('i18n'),
  About: service<never>('about'),
  MixpanelService: service<MixpanelService>('mixpanel-service'),
  CommonEventBus: service<BaseEventBus>('common-event-bus'),
  LogsService: service<LogsService>('logs-service'),
  EnvService: service<EnvService>('env-service'),
  FeatureFlagsService: service<FeatureFlagsService>('feature-flags-service'),
  IterableService: service<IterableService>('iterable-service'),
  WindowsManagerService: service<WindowsManagerService>('windows-manager-service'),
  WebAppMail: service<WebAppMail>('web-app-mail'),
  GameManagerService: service<GameManagerService>('game-manager-service'),
  DisplaysService: service<DisplaysService>('displays-service'),
  AuthService: service<AuthService>('auth-service'),
  AccountService: service<AccountService>('account-service'),
  SecureStoreService: service<StoreService>('secure-store-service'),
  LocalStoreService: service<StoreService>('local-store-service'),
  AppSettingsService: service<AppSettingsService>('app-settings-service'),
  CorvNativeService: service<never>('corv-native-service'),
  CorvLoggingService: service<never>('corv-logging-service'),
  ProcessManagerService: service<never>('process-manager-service'),
  CorvCaptureService: service<never>('corv-capture-service'),
  VideoCaptureService: service<VideoCaptureService>('video-capture-service'),
  CorvNetworkService: service<never>('corv-network-service'),
  DesktopBridgeService: service<DesktopBridgeService>('desktop-bridge-service'),
  SystemConfigurationService: service<never>('system-configuration-service'),
  GqlApiService: service<GqlApiService>('gql-api-service'),
  PlatformService: service<PlatformService>('platform-service'),
  UpdateService: service<UpdateService>('update-service'),
  BackgroundController: service<BackgroundController>('background-controller'),
  GameController: service<GameController>('game-controller'),
  GameEventUploadController: service<GameEventUploadController>('game-event-upload-controller'),
  MemoryMonitorController: service<MemoryMonitorController>('memory-monitor-controller'),
  AppStateStorage: service<AppStateStorage>('app-state-storage'),
  DocumentStoreService: service<DocumentStoreService>('document-store-service'),
  UserDeliveryService: service<UserDeliveryService>('user-delivery-service'),
} as const;
