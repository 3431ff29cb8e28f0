import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import type { DesktopBridgeContract } from '@corvantile/corv-shared/desktop/bridge/desktop-bridge-contract';
import type { DisplaysAccess } from '@corvantile/corv-shared/desktop/bridge/displays-access';
import type { FeatureFlagsBridge } from '@corvantile/corv-shared/desktop/bridge/feature-flags-bridge';
import { gameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { I18nAccess } from '@corvantile/corv-shared/desktop/bridge/i18n-access';
import type { LogsBridge } from '@corvantile/corv-shared/desktop/bridge/logs-bridge';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { TftClientStateAccess, TftCurrentSummoner } from './client/client-state';
import type { TftLiveDataAccess } from './live-data/records';
import type { TftOverlayBridge, TftOverlayBridgeDefaultSerializableState } from './overlay/overlay-bridge';
import type { GameSet } from './types/game-set';

/** The guide that the main window showed when the live companion came up. */
export interface TftLCInitialParams {
  set?: GameSet | null;
  compositionSlug: string;
}

/** What a new page starts from. Views that the overlay shares find their data under the same paths. */
export interface TftDesktopBridgeDefaultSerializableState extends Pick<
  TftOverlayBridgeDefaultSerializableState,
  'staticDataService' | 'preGameDataService' | 'accountService' | 'competitorsMatchHistoryService'
> {
  dataService: { gameSet?: GameSet | null };
  settings: { tftLcDisableMultipleScreens: boolean };
}

export interface TftDesktopOperations {
  getDefaultSerializableState(): Promise<TftDesktopBridgeDefaultSerializableState>;
  /** Both windows share the record, until the app ends. */
  setTftLCInitialParams(params: TftLCInitialParams | null): void;
  getTftLCInitialParams(): TftLCInitialParams | null;
  /** With two displays or more, unless the user has switched it off. */
  tftLcAsSeparateWindowEnabled(): boolean;
  /** As it is stored: null where the app's own default applies. */
  getTftCurrentDefaultSet(): GameSet | null;
  /** For the folder of LoL's highlights. Null when the user cancels. */
  openSelectFolderDialogInCurrentWindow(): Promise<string | null>;
  /** The live companion's state now; `TFT_LC_STATE` brings every later one. */
  getState(): Promise<LcState>;
  getOverallStatus(): Promise<LiveCompanionOverallStatus>;
  getCurrentSummoner(): Promise<TftCurrentSummoner | null>;
}

/** The web app knows the services by these names, and may also call methods of theirs that are not typed here. */
export interface TftDesktopServices extends Pick<
  TftOverlayBridge,
  | 'accountService'
  | 'dataService'
  | 'staticDataService'
  | 'dimensionsService'
  | 'preGameDataService'
  | 'currentSummonerSpecificDataService'
  | 'recommendedCompositionsService'
  | 'competitorsMatchHistoryService'
> {
  readonly tftClientStateService: TftClientStateAccess;
  readonly tftSettingsService: TftOverlayBridge['settingsService'];
  readonly liveDataService: TftLiveDataAccess;
  readonly i18nService: I18nAccess;
  /** Its configuration arrives without the signing key. */
  readonly envService: { getConfig(): object; getVersion(): string };
  readonly settingsService: SettingsAccess;
  readonly windowsManagerService: { getActiveWindow(): string; restore(key: string, focus?: boolean): void };
  readonly desktopBridge: DesktopBridgeContract;
  readonly logsService: LogsBridge;
  readonly displaysService: DisplaysAccess;
  readonly featureFlagsService: FeatureFlagsBridge;
}

/** What the web app's TFT pages call. */
export type TftDesktopBridge = TftDesktopOperations & TftDesktopServices;

export const TFT_DESKTOP_BRIDGE = gameBridge<TftDesktopBridge>(Game.TFT, [
  DesktopWindowTypeElectron.MAIN,
  DesktopWindowTypeElectron.LC,
]);
