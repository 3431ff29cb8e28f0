import { constants, rmSync } from 'node:fs';
import { copyFile, mkdir, rm } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { toDisposable } from '@corvantile/framework/disposable';
import { toSafeFileName } from '@corvantile/framework/text/safe-file-name';
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../devtools/session';
import type { BrowserSettings } from './browser';
import { fittingName } from './fitting-name';

/** Whether a frame may save a file; false for a frame of another page. */
export type DownloadJudge = (download: { frameId: string; url: string }) => Promise<boolean>;

/**
 * The browser asks nobody before it saves a file, and a small one is there before it can be cancelled. So it
 * saves into its profile, and only what a page answers for goes on to the user's downloads.
 */
export class Downloads {
  readonly #root: Session;
  readonly #waitingFolder: string;
  readonly #usersFolder: () => string | null;
  readonly #judges = new Set<DownloadJudge>();
  /** By the browser's id: the name to save under, or nothing for a refused one. */
  readonly #running = new Map<string, Promise<string | undefined>>();

  constructor(root: Session, { profileFolder, env, downloadsFolder }: BrowserSettings) {
    this.#root = root;
    this.#waitingFolder = join(profileFolder, 'Waiting Downloads');
    this.#usersFolder = () => env['XDG_DOWNLOAD_DIR'] || (downloadsFolder?.() ?? null);
    try {
      rmSync(this.#waitingFolder, { recursive: true, force: true });
    } catch {
      // What an earlier run left there goes with a later start.
    }

    root.on('Browser.downloadWillBegin', (download) =>
      this.#running.set(download.guid, this.#judge(download)),
    );
    root.on('Browser.downloadProgress', ({ guid, state }) => {
      if (state !== 'inProgress') void this.#finish(guid, state === 'completed');
    });
    root.post('Browser.setDownloadBehavior', {
      behavior: 'allowAndName',
      downloadPath: this.#waitingFolder,
      eventsEnabled: true,
    });
  }

  get areRunning(): boolean {
    return this.#running.size > 0;
  }

  addJudge(judge: DownloadJudge): Disposable {
    this.#judges.add(judge);
    return toDisposable(() => this.#judges.delete(judge));
  }

  async #judge(download: Protocol.Browser.DownloadWillBeginEvent): Promise<string | undefined> {
    const verdicts = await Promise.all([...this.#judges].map((judge) => judge(download)));
    if (verdicts.includes(true)) return toSafeFileName(download.suggestedFilename, 'download');
    this.#root.post('Browser.cancelDownload', { guid: download.guid });
    return undefined;
  }

  async #finish(guid: string, isComplete: boolean): Promise<void> {
    const verdict = this.#running.get(guid);
    if (!this.#running.delete(guid)) return;
    const file = join(this.#waitingFolder, guid);
    const name = await verdict;
    if (name && isComplete) {
      const usual = join(homedir(), 'Downloads');
      // The user's own may lie on a drive that is away.
      await copyUnderFreeName(file, this.#usersFolder() ?? usual, name).catch(() =>
        copyUnderFreeName(file, usual, name),
      );
    }
    await rm(file, { force: true });
  }
}

async function copyUnderFreeName(file: string, folder: string, wantedName: string): Promise<void> {
  await mkdir(folder, { recursive: true });
  for (let taken = 0; ; taken++) {
    try {
      const name = fittingName(folder, wantedName, taken ? ` (${taken})` : '');
      return await copyFile(file, join(folder, name), constants.COPYFILE_EXCL);
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    }
  }
}
