/*
 * Packs logs and other support files into a zip in the log folder and shows it in the file
 * manager; on Windows it can also have dxdiag write a system report. An archive request waits its
 * turn in a serial queue, clears the target path, lists what the app's folders hold and streams
 * that into the zip. The report is a separate call, but it lands in the log folder, so an archive
 * made afterwards includes it.
 */
import { mkdtempDisposable, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Clock } from '@corvantile/framework/time/clock';
import type { OverlayPlatform } from '@corvantile/platform/overlay/overlay-platform.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { System } from '@corvantile/platform/system/system.types';
import { captureSentry } from '../../core/error-reports/error-reports';
import { makeDir } from '../../core/files/files';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { listArchiveEntries, SYSTEM_REPORT_FILE } from './archive-entries';
import type { LogsService } from './logs-service.types';
import { writeZip } from './write-zip';

/** Far beyond the minute that dxdiag takes on a slow machine; a bad driver can hang it for good. */
const DXDIAG_LIMIT_MS = 10 * 60_000;

export class LogsServiceImpl implements LogsService {
  readonly #logger = getLogger(LoggingCategory.LogsService);
  /**
   * Archives are made one at a time, and a request that fails does not hold up those behind it.
   */
  readonly #requests = new SerialQueue();
  readonly #runtime: Runtime;
  readonly #overlay: Pick<OverlayPlatform, 'logsFolder'>;
  readonly #system: System;
  readonly #clock: Clock;

  constructor(runtime: Runtime, overlay: Pick<OverlayPlatform, 'logsFolder'>, system: System, clock: Clock) {
    this.#runtime = runtime;
    this.#overlay = overlay;
    this.#system = system;
    this.#clock = clock;
  }

  createLogs(): Promise<void> {
    return this.#requests.add(async () => {
      const { logs } = this.#runtime.app.paths;
      if (!logs) throw new Error('Log path is not set');
      // Windows allows no colons in file names, so 2025-03-07T04:05:06.007Z becomes
      // 2025-03-07T04-05-06-007Z.
      const time = new Date(this.#clock.now()).toISOString().replace(/[:.]/g, '-');
      const archive = join(logs, `${time}-logs.zip`);
      this.#logger.info('createLogs:start', archive);

      await this.#zipLogs(archive);
      // Reached only once the archive is complete: a failure while packing rejects the request
      // before anything is shown or reported.
      const outcome = await this.#runtime.desktop.showInFileManager(archive);
      this.#logger.info(
        outcome === 'done' ? 'createLogs:opened_folder' : 'createLogs:no_file_manager',
        archive,
      );
      // Lets support match the archive that a user sends in with that user's error reports.
      captureSentry('create logs');
    });
  }

  async getSystemInfo(): Promise<string | null> {
    const { logs } = this.#runtime.app.paths;
    if (!logs) throw new Error('Sys info path is not set');
    // dxdiag exists on Windows only, so elsewhere null means that there is no report to be had,
    // while a failure rejects.
    if (this.#system.platform !== 'win32') return null;
    const report = join(logs, SYSTEM_REPORT_FILE);
    this.#logger.info('getSystemInfo:run_dxdiag', report);
    await this.#system.programs.run('dxdiag.exe', ['/dontskip', '/whql:off', '/x', report], {
      timeoutMs: DXDIAG_LIMIT_MS,
    });
    this.#logger.info('getSystemInfo:done', report);
    return report;
  }

  async #zipLogs(archive: string): Promise<void> {
    const { logs, userData, crashDumps } = this.#runtime.app.paths;
    // With force a missing file is no error, but a folder of that name still makes this throw.
    await rm(archive, { force: true });
    await makeDir(logs);
    this.#logger.info('zipLogs:start', logs, archive);
    // The scratch folder is deleted when this method ends, by return or by throw, so the writing
    // has to be awaited in here.
    await using scratch = await mkdtempDisposable(join(tmpdir(), 'corvantile-logs-'));
    const folders = {
      logs,
      userData,
      crashDumps,
      overlayLogs: this.#overlay.logsFolder,
      scratch: scratch.path,
    };
    await writeZip(archive, await listArchiveEntries(folders, this.#logger), this.#logger);
    this.#logger.info('zipLogs:done', archive);
  }
}
