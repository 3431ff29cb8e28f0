import type { Remote } from '@corvantile/framework/bridge/remote';
import type { Listener } from '@corvantile/framework/emitter';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Point } from '@corvantile/framework/geometry';
import type { EventKey, SettingKey } from '@corvantile/framework/keys';
import type { Logger } from '@corvantile/framework/log-levels';
import type { ImageAddresses } from '../../common/consts/deployment';
import type { AnalyticsClient } from '../../common/types/analytics-client.types';
import type { ReportEvent } from '../../common/utils/sentry-filters/event';
import type { GameManifest } from '../manifest/manifest.types';
import type { DesktopBridgeContract } from './desktop-bridge-contract';
import type { DisplaysAccess } from './displays-access';
import type { FeatureFlagsBridge } from './feature-flags-bridge';
import type { LogsBridge } from './logs-bridge';

/** The only services that a page may ask the main process for. */
export const BridgedServiceKey = {
  AppSettingsService: 'app-settings-service',
  WindowsManagerService: 'windows-manager-service',
  OverlayManagerService: 'OverlayManagerService',
  DesktopBridgeService: 'desktop-bridge-service',
  DisplaysService: 'displays-service',
  LogsService: 'logs-service',
  FeatureFlagsService: 'feature-flags-service',
  MixpanelService: 'mixpanel-service',
} as const;

export interface PageEventBus extends Pick<
  BaseEventBus,
  'removeEventListener' | 'addRemoteEventListener' | 'dispatchEvent'
> {
  addEventListener<Key extends EventKey>(type: Key, listener: Listener<Key['__args']>): void;
}

/** Without a `game` it takes the page's own: a local page has one, and the web app's path names one. */
export interface SettingsAccessor {
  get<Value>(key: SettingKey<Value>, game?: string | null): Promise<Value>;
  set<Value>(key: SettingKey<Value>, value: NoInfer<Value>, game?: string | null): Promise<void>;
  has(key: SettingKey, game?: string | null): Promise<boolean>;
  getAll(): Promise<Record<string, unknown>>;
}

/** What a page can do with its own window. */
export interface WindowOperations {
  onDragMove(): Promise<void>;
  minimizeWindow(): Promise<void>;
  /** Maximises, or restores a maximised window. */
  maximizeWindow(): Promise<void>;
  getIsWindowMaximized(): Promise<boolean>;
  restoreWindow(): Promise<void>;
  bringToFront(): Promise<void>;
  hideWindow(): Promise<void>;
  closeWindow(): Promise<void>;
  /** Overlay windows only: whether the mouse goes through to the game. */
  setPassthrough(passthrough: boolean): Promise<void>;
  /** Overlay windows only: in the game's logical pixels. */
  getCursorPosition(): Promise<Point | null>;
}

export interface DesktopBridge
  extends WindowOperations, Omit<Remote<DesktopBridgeContract>, 'settingsV2' | 'getNgfManifest'> {
  readonly version: string | undefined;
  readonly platform: 'win32';
  readonly eventBus: PageEventBus;
  settingsV2(): SettingsAccessor;

  getNgfManifest(game?: string | null): Promise<GameManifest | null>;
  readonly displaysService: Remote<DisplaysAccess>;

  readonly logsService: Remote<LogsBridge>;

  readonly featureFlagsService: Remote<FeatureFlagsBridge>;
}

/** Everything a page has of the app. The bridge script sets these before the page's first script runs. */
export interface PageGlobals {
  readonly __DESKTOP__BRIDGE__: DesktopBridge & {
    /** The desktop bridge with the members of a game's bridge laid over it. `openGameBridge` knows their types. */
    getGameBridge(game?: string | null): DesktopBridge;
  };

  readonly __MIXPANEL__: Remote<AnalyticsClient>;

  readonly __WINDOW_TYPE__: string | undefined;
  readonly __WINDOW_TOKEN__: string | undefined;
  readonly __WINDOW_KEY__: string | null;
  readonly __LOGGER__: Logger;
  /** For the page's error client: hands a finished event to the main process's reporter. Never throws. */
  readonly __SEND_ERROR_REPORT__: (event: ReportEvent) => void;
  /** Only in the app's local pages, which read it through `DEPLOYMENT`. */
  readonly __DEPLOYMENT__?: Partial<ImageAddresses>;
  readonly __DEVELOPMENT_MODE__?: true;
}
