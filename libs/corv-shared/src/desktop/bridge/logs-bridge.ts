/** What every page gets as `logsService`. */
export interface LogsBridge {
  /**
   * Packs everything that support needs into one archive in the logs folder and shows it in the file manager.
   * Requests run one after another; one fails when its archive cannot be written.
   */
  createLogs(): Promise<void>;
  /** Has Windows write its hardware and driver report, and gives the report's path; null on other systems. */
  getSystemInfo(): Promise<string | null>;
}
