import { mkdirSync, writeFileSync } from 'node:fs';
import { copyFile, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { startedSettings } from '@corvantile/common/services/app-settings-service/app-settings-service.fixture';
import { StoreServiceImpl } from '@corvantile/common/services/store-service/store-service.impl';
import type { VideoCaptureService } from '@corvantile/common/services/video-capture-service/video-capture-service.types';
import { defaultsByStoredKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { SettingsTable } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { type LcuState, resetState } from '@corvantile/game-lol/client/lcu-state';
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import { highlightRecord } from '@corvantile/game-lol/highlights/highlight-record.fixture';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { LolSettingsDefaultValues, LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { holdFile } from '@corvantile/testing/hold-file';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { vi } from 'vitest';
import { createHighlightsBridge } from './library/highlights-bridge';
import { LolGameHighlightsManagerServiceImpl } from './library/highlights-manager';
import { LolGameHighlightsServiceImpl } from './recording/highlights-service';
import { PostGameHighlightsStore } from './store/clip-files';
import { getHighlighThumbnailPath, getHighlighVideoPath } from './store/clip-paths';
import { LoLPostGameHighlightsSettingsImpl } from './store/highlight-settings';
import { LolGameHighlightsDbServiceImpl } from './store/highlights-db';

/** Saves exactly the stretch that it is asked for. */
function captureDouble() {
  const capture = {
    isCaptured: false as boolean,
    isRunning: true,
    isInstalled: true,
    isInjected: true,
    setLogo: vi.fn(),
    startCapture: vi.fn(async (): Promise<boolean> => (capture.isCaptured = true)),
    stopCapture: vi.fn((): void => void (capture.isCaptured = false)),
    isGameImageHookDisabled: () => false,
    recordVideo: vi.fn(async (path: string, from: number, to: number) => {
      await writeFile(path, 'raw');
      return { path, from, to, hash: '' };
    }),
    convertRAWSamplesToMP4: vi.fn(async (raw: string, video: string, thumbnail: string) => {
      await copyFile(raw, video);
      await writeFile(thumbnail, 'jpeg');
    }),
  } satisfies VideoCaptureService;
  return capture;
}

/**
 * The topic's services on a real database and real files, with a client that is in match 123. Settings that are given
 * are held by another program, until `releaseSettings`.
 */
export async function highlightsBed(heldSettings?: SettingsTable) {
  const runtime = new ScriptedRuntime(tempFolder());
  const bed = testBed();
  const { bus, clock, own } = bed;
  const { userData } = runtime.app.paths;
  mkdirSync(userData, { recursive: true });
  if (heldSettings) writeFileSync(join(userData, 'app_settings'), JSON.stringify(heldSettings));
  const release = heldSettings && holdFile('app_settings');
  const settings = await startedSettings(bed, runtime, heldSettings && 5000);
  const releaseSettings = async () => {
    release?.();
    await clock.advance(1000);
  };
  settings.connectDefaultSettings(defaultsByStoredKey(LolSettingsKey, LolSettingsDefaultValues));
  const capture = captureDouble();
  const client: LcuState = {
    ...resetState(),
    matchId: 123,
    flowPhase: 'InProgress',
    queueInfo: sparse({ id: QueueId.LOL_RANKED_SOLO_5x5 }),
  };
  const clientState = { getState: () => ({ ...client }) };
  const store = own(new StoreServiceImpl(runtime, clock));
  await store.init();
  const db = own(new LolGameHighlightsDbServiceImpl(settings, clock));
  const folders = new LoLPostGameHighlightsSettingsImpl(settings, store);
  const files = new PostGameHighlightsStore(capture, folders, db, clock);
  const service = own(
    new LolGameHighlightsServiceImpl(capture, settings, bus, clientState, db, files, folders, clock),
  );
  const manager = new LolGameHighlightsManagerServiceImpl(db, files);
  const bridge = createHighlightsBridge(manager, db, service, settings);

  /** A final record, with a video of this size and an empty thumbnail. */
  async function storeClip(id: string, more: Partial<HighlightRecord> = {}, bytes = 10) {
    const chosen = await folders.getChosenStoragePath();
    const record = highlightRecord(id, { ...(chosen && { folder: chosen }), ...more });
    const folder = folders.getPostGameHighlightsStoragePath()!;
    const video = getHighlighVideoPath(folder, record);
    mkdirSync(dirname(video), { recursive: true });
    writeFileSync(video, Buffer.alloc(bytes, id));
    writeFileSync(getHighlighThumbnailPath(folder, record), '');
    await db.addHighlightData(record);
    return { record, video };
  }

  /** Until the limit has stood long enough, and the clips above it are gone. */
  async function limitClips(megabytes: unknown) {
    const synchronize = vi.spyOn(files, 'synchronize');
    service.highlightsStorageLimitChanged(megabytes);
    await clock.advance(5000);
    await synchronize.mock.results.at(-1)?.value;
  }

  const storedIds = async () => (await db.getAllHighlightsData()).map(({ id }) => id).sort();
  return {
    ...bed,
    userData,
    settings,
    store,
    releaseSettings,
    capture,
    client,
    db,
    folders,
    files,
    service,
    manager,
    bridge,
    storeClip,
    limitClips,
    storedIds,
  };
}
