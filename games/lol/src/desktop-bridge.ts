import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import {
  DesktopWindowTypeElectron,
  type GameFolderStatus,
} from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { gameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { SummonerWithIcon } from './client/payloads';
import type { LolHighlightsBridge } from './highlights/highlights-bridge';
import type { InGameBuildImportRequest, RunesImportData } from './live-companion/build-import-request';
import type { LcImportStatus } from './live-companion/lc-player';
import type { LcState } from './live-companion/lc-state';
import type { LcStaticDataRecord } from './live-companion/static-data';
import type { LcuRunesImportStatus } from './types/build-import';

/** What a new page reads before it follows the change events. */
export interface LolDesktopBridgeDefaultSerializableState {
  lcAsSeparateWindowEnabled: boolean;
  highlightsIsEnabled: boolean;
}

/** The operations on the game client, its folder and the app's windows. */
export interface LolClientBridge {
  getDefaultSerializableState(): LolDesktopBridgeDefaultSerializableState;
  /** With two displays or more, unless the user has switched it off. */
  isLcAsSeparateWindowEnabled(): boolean;
  /** Gives the game folder as it is afterwards; the empty text for none. */
  openSelectGameDialogInCurrentWindow(): Promise<string>;
  /** For the highlights' folder. Null when the user cancels. */
  openSelectFolderDialogInCurrentWindow(): Promise<string | null>;
  getGameFolderPathStatus(): Promise<GameFolderStatus>;

  getCurrentSummoner(): Promise<SummonerWithIcon | null>;
  showClient(): Promise<boolean>;
  acceptMatch(): Promise<boolean>;
  declineMatch(): Promise<boolean>;
  isGameClientRunning(): boolean;
  /** False when the client cannot be started, null when it was started but never appeared. */
  launchClient(): Promise<boolean | null>;

  /** A live companion gets the bare access token, a main window a record with it. Null when signed out. */
  windowInitialize(windowToken: string, windowType: string): Promise<{ token: string } | string | null>;
}

export interface LolLcStateBridge {
  /** The live companion's state now; `LOL_LC_STATE` brings every later one. */
  getState(): Promise<LcState>;
}

/** The live companion's build import, status line and static content. */
export interface LolActionsBridge {
  /** Answers when all three parts have ended. No failure of the client or the disk rejects it. */
  importBuild(request: InGameBuildImportRequest): Promise<LcImportStatus>;
  importRunes(pages: Nullable<RunesImportData>[]): Promise<LcuRunesImportStatus>;
  getOverallStatus(): Promise<LiveCompanionOverallStatus | null>;
  /** What is loaded now; it starts no load. */
  getStaticData(): Promise<LcStaticDataRecord>;
}

/** What the web app's LoL pages call: the parts of all topics in one object. */
export type LolDesktopBridge = LolClientBridge & LolLcStateBridge & LolActionsBridge & LolHighlightsBridge;

export const LOL_DESKTOP_BRIDGE = gameBridge<LolDesktopBridge>(Game.LOL, [
  DesktopWindowTypeElectron.MAIN,
  DesktopWindowTypeElectron.LC,
]);
