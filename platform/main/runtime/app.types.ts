import type { EventSource } from '@corvantile/framework/emitter';
import type { Outcome } from './outcome';

/** What the build knows about itself. */
export interface BuildFacts {
  readonly name: string;
  readonly version: string;
  readonly isPackaged: boolean;
  /** The folder of the built main-process files; local pages and bridge scripts lie below it. */
  readonly appFolder: string;
}

export interface AppPaths {
  /** The user's roaming application data. */
  readonly appData: string;
  /** `<appData>/<name>` */
  readonly userData: string;
  /** `<userData>/logs` */
  readonly logs: string;
  /** `<userData>/Crashpad` */
  readonly crashDumps: string;
  /** Holds `app-update.yml` and `data`. */
  readonly resources: string;
  readonly executable: string;
  readonly workingFolder: string;
}

export interface Cancellable {
  preventDefault(): void;
}

export interface AppEvents {
  /** The executable was started again, with this command line. */
  'second-instance': [argv: string[]];
  /** A quit has begun; the windows are still open. It will end with this code, as in `will-quit`. */
  'before-quit': [exitCode: number];
  /**
   * The last notice, after all windows have closed. Whoever prevents it must call `exit` with this code, which is
   * 0 unless the runtime has broken down. Then it has left a crash dump, and the app should be started again.
   */
  'will-quit': [event: Cancellable, exitCode: number];
  /** Closing the last window does not quit. */
  'window-all-closed': [];
  'child-process-gone': [details: { type: string; reason: string; exitCode: number }];
}

export interface ProcessMetric {
  pid: number;
  cpuSeconds: number;
  workingSetKB: number;
  privateKB: number;
}

export interface LoginItem {
  name: string;
  path: string;
  args: string[];
}

export interface StartOptions {
  appUserModelId: string;
  hardwareAcceleration: boolean;
  /** Browser switches without their dashes; `true` for one that takes no value. */
  switches: Record<string, string | true>;
  /** Appended to the User-Agent of every request of every window. */
  userAgentSuffix: string;
  /** Origins whose certificate is accepted unchecked. */
  trustedCertificateOrigins: string[];
}

export interface App extends BuildFacts, EventSource<AppEvents> {
  readonly paths: AppPaths;
  /** The executable, then the app's own arguments. */
  readonly argv: readonly string[];
  /** What must stand between the executable and the app's own arguments to start it again; empty once packaged. */
  readonly launchArgs: readonly string[];
  readonly host: { readonly name: string; readonly version: string };

  /** False when another instance holds the lock; that one has then been handed `argv`. */
  requestSingleInstanceLock(): Promise<boolean>;
  releaseSingleInstanceLock(): Promise<void>;
  /** Settles when the runtime is ready: windows can be created and the displays are known. */
  start(options: StartOptions): Promise<void>;
  /** `before-quit`, every window closed, `will-quit`, then exit code 0. Works before `start` too. */
  quit(): void;
  exit(code: number): void;

  /**
   * False while the player's browser is missing, as during its own update, or where work or school forbids its use: no
   * window can open.
   */
  canOpenWindows(): boolean;
  uptimeSeconds(): number;
  /** Measures the main process and the process of every page and frame. */
  processMetrics(): Promise<ProcessMetric[]>;
  willLaunchAtLogin(item: LoginItem): Promise<boolean>;
  setLoginItem(item: LoginItem, openAtLogin: boolean): Promise<Outcome>;
}
