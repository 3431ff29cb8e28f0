import { dirExists, isLocalPath } from '@corvantile/common/core/files/files';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import type { VideoCaptureService } from '@corvantile/common/services/video-capture-service/video-capture-service.types';
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Clock } from '@corvantile/framework/time/clock';
import { debounce } from '@corvantile/framework/time/debounce';
import { isSupportedLOLQueue } from '@corvantile/game-lol/client/queues';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { VideoHighlightItem } from '@corvantile/game-lol/highlights/video-item';
import { DEFAULT_VIDEO_HIGHLIGHTS_FPS } from '@corvantile/game-lol/types/desktop/desktop-default-settings';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { LcuStateServiceImpl } from '../../client/state/lcu-state-service';
import { getLogger, LolLoggingCategory } from '../../logging';
import { processVideoHighlightItems } from '../library/video-items';
import type { PostGameHighlightsStore } from '../store/clip-files';
import { type LoLPostGameHighlightsSettingsImpl, readStorageLimit } from '../store/highlight-settings';
import type { LolGameHighlightsDbServiceImpl } from '../store/highlights-db';
import { mapAudioSettings, VideoSizeByResolutionMap } from './capture-settings';
import { ClipRecorder } from './clip-recorder';
import { watermarkName, Watermarks } from './watermarks';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

/** A limit that is being typed begins with a far lower one. */
const LIMIT_STANDS_AFTER_MS = 5 * SECOND;
const WATERMARK_MARGIN = 30;
/** Leaves the bitrate to the capture helper. */
const ANY_BITRATE = 0;

type Settings = Pick<AppSettingsService, 'get' | 'set' | 'lateReading'>;
type ClientState = Pick<LcuStateServiceImpl, 'getState'>;

/** Runs the capture of a match, as the post-game controller and the user's settings tell it to. */
export class LolGameHighlightsServiceImpl implements Disposable {
  readonly #capture: VideoCaptureService;
  readonly #settings: Settings;
  readonly #clientState: ClientState;
  readonly #db: LolGameHighlightsDbServiceImpl;
  readonly #files: PostGameHighlightsStore;
  readonly #folders: LoLPostGameHighlightsSettingsImpl;
  readonly #recorder: ClipRecorder;
  readonly #watermarks: Watermarks;
  readonly #always: SubscriptionScope;
  readonly #whileStarted: SubscriptionScope;
  /** Stands for a capture from the moment it is asked for until it is refused or stopped. */
  #attempt: symbol | undefined;
  /** The capture only waits for the last clip of its match. */
  #isEnding = false;

  constructor(
    capture: VideoCaptureService,
    settings: Settings,
    bus: BaseEventBus,
    clientState: ClientState,
    db: LolGameHighlightsDbServiceImpl,
    files: PostGameHighlightsStore,
    folders: LoLPostGameHighlightsSettingsImpl,
    clock: Clock,
  ) {
    this.#capture = capture;
    this.#settings = settings;
    this.#clientState = clientState;
    this.#db = db;
    this.#files = files;
    this.#folders = folders;
    this.#always = new SubscriptionScope(bus);
    this.#whileStarted = this.#always.use(new SubscriptionScope(bus));
    this.#recorder = this.#always.use(new ClipRecorder(capture, clientState, folders, db, clock));
    this.#watermarks = this.#always.use(new Watermarks(clock));
    this.#followSettings(clock);
  }

  /** Listens at once, and completes when the watermarks have been tried. Nobody needs to wait for that. */
  start(): Promise<void> {
    this.#whileStarted.clear();
    this.#whileStarted.listen(LolEventBusKeys.LOL_LIVE_DATA_STATE_CHANGED, (state) => {
      if (this.isHighlightAllowed() && this.isCapturing()) this.#recorder.watch(state);
    });
    this.#whileStarted.listen(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, (result) =>
      logger.info('on capture result event', result),
    );
    return this.#watermarks.load();
  }

  stop(): void {
    void this.endCapturing();
    this.#whileStarted.clear();
  }

  [Symbol.dispose](): void {
    this.#attempt = undefined;
    dispose(this.#always);
  }

  // The capture

  /** Undefined while the user's choice could not be read: he may have switched clips off. */
  isHighlightAllowed(allowLogs = false): boolean | undefined {
    if (this.#settings.lateReading) return undefined;
    const isEnabled = this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_IS_ENABLED);
    if (!isEnabled && allowLogs) logger.warn("highlights | can't start highlights recording, it's disabled");
    return isEnabled;
  }

  isCapturing(): boolean {
    return this.#capture.isCaptured;
  }

  /** Waits for the watermark and the test of the computer; a stop in the meantime cancels it. */
  async startCapturing(): Promise<void> {
    this.#isEnding = false;
    if (this.#attempt || !this.isHighlightAllowed()) return;
    logger.info('highlights | starting capturing');
    const attempt = (this.#attempt = Symbol('capture'));
    const isWanted = () => this.#attempt === attempt;
    if (!(await this.#askForCapture(isWanted)) && isWanted()) this.#attempt = undefined;
  }

  /** `CAPTURE_RESULT_EVENT` is sent before this returns. */
  stopCapturing(): void {
    if (!this.#attempt) return;
    logger.info('highlights | stopping capturing');
    this.#attempt = undefined;
    this.#capture.stopCapture();
  }

  /** At a match's end. A fight that was still waiting for more is saved first, and often it is the one that decided. */
  async endCapturing(): Promise<void> {
    const saving = this.#attempt && this.#recorder.finish();
    if (saving) {
      this.#isEnding = true;
      await saving;
      // The player is in a match again, which the capture follows.
      if (!this.#isEnding) return;
    }
    this.stopCapturing();
  }

  async #askForCapture(isWanted: () => boolean): Promise<boolean> {
    const isFullHd = this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_VIDEO_RESOLUTION) === '1080p';
    const resolution = isFullHd ? '1080p' : '720p';
    const watermark = await this.#watermarks.get(resolution);
    if (!isWanted()) return false;
    if (!watermark) {
      logger.error(`highlights | starting capturing failed | ${watermarkName(resolution)} is not defined`);
      return false;
    }
    this.#capture.setLogo(watermark, WATERMARK_MARGIN, WATERMARK_MARGIN);
    const { width, height } = VideoSizeByResolutionMap[resolution];
    const fps =
      Number(this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_VIDEO_FPS)) || DEFAULT_VIDEO_HIGHLIGHTS_FPS;
    const audio = mapAudioSettings(this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_AUDIO_SETTINGS));
    return this.#capture.startCapture(
      [OwGameId.LCU, OwGameId.LCU_PBE],
      width,
      height,
      fps,
      audio,
      ANY_BITRATE,
    );
  }

  // The clips

  getNumberOfHLStarted(): number {
    return this.#recorder.started;
  }

  getNumberOfHLEnded(): number {
    return this.#recorder.ended;
  }

  /** Starts the recording afresh for a new match, without the raw clips of any but these. Never fails. */
  async resetGameHighlightsStore(unfinishedMatches: readonly number[] = []): Promise<void> {
    logger.info('highlights | reset game highlights store', { unfinishedMatches });
    this.#recorder.reset();
    await (unfinishedMatches.length > 0 ? this.removeOldRawClips(unfinishedMatches) : this.removeRawClips());
  }

  /** Keeps those of these matches, which are given from the oldest on, as far as they fit the storage limit. */
  async removeOldRawClips(unfinishedMatches: readonly number[]): Promise<void> {
    for (const matchId of await this.#files.findOldRawHighlights(unfinishedMatches))
      await this.removeRawClips(matchId);
  }

  /** The player is back in a match whose clips stay. Its game may number the events anew. */
  rejoinMatch(): void {
    this.#recorder.reset();
  }

  /** Removes the raw clips and their temporary records: those of one match, or else all. Never fails. */
  async removeRawClips(matchId?: number): Promise<void> {
    await Promise.all([
      this.#files.removeRawHighlights(matchId),
      this.#db
        .removeAllTempHighlightsData(matchId)
        .catch((error: unknown) => logger.error('highlights | error occurred during store resetting', error)),
    ]);
  }

  async getPostGameHistoricalHighlights(matchId: number): Promise<VideoHighlightItem[]> {
    const records = await this.#db.getAllFinalHighlightsByMatchId(matchId);
    return processVideoHighlightItems(await this.#files.findPresent(records));
  }

  // The user's settings

  async onHighlightsToggle(isEnabled: boolean): Promise<void> {
    if (!isEnabled) return this.stopCapturing();
    const { flowPhase, queueInfo } = this.#clientState.getState();
    // TFT's matches run in the same game.
    const isInMatch = flowPhase === LcuFlowSessionPhase.InProgress && isSupportedLOLQueue(queueInfo);
    if (isInMatch) await this.startCapturing();
  }

  /**
   * For pages: gives the path, or null when it was not taken. On another computer only the folder dialog chooses one. No
   * clip is moved, and none forgotten.
   */
  async highlightsStoragePathChanged(path: Nullable<string>): Promise<string | null> {
    const isKnown =
      isLocalPath(path) || path === this.#settings.get(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH);
    if (!path || !isKnown || !(await dirExists(path).catch(() => false))) return null;
    try {
      this.#settings.set(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH, path);
      return path;
    } catch (error) {
      const details = { path, error: getErrorMessage(error) };
      logger.error(
        'Highlight settings | an error occurred during the highlight storage settings changing',
        details,
      );
      return null;
    }
  }

  highlightsStorageLimitChanged(value: unknown): void {
    const megabytes = readStorageLimit(value);
    if (megabytes === null) return logger.warn('Highlight settings | storage limit refused', { value });
    this.#settings.set(LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_LIMIT, megabytes);
  }

  #followSettings(clock: Clock): void {
    const scope = this.#always;
    const limit = scope.use(
      debounce(clock, LIMIT_STANDS_AFTER_MS, () => {
        this.#folders.acceptStorageLimit();
        return this.#files.synchronize();
      }),
    );
    // Pages can also write the setting themselves.
    scope.listen(CommonEventBusKeys.APP_SETTINGS_SET, ({ key }) => {
      if (key === LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_LIMIT) limit.schedule();
    });
    scope.listen(CommonEventBusKeys.RESET_APP_SETTINGS, () => this.#onOtherSettings());
    scope.listen(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_ENABLED, (isEnabled) => {
      this.#settings.set(LolSettingsKey.LOL_HIGHLIGHTS_IS_ENABLED, isEnabled);
      return this.onHighlightsToggle(isEnabled);
    });
    scope.listen(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_VIDEO_RESOLUTION, (resolution) => {
      this.#settings.set(LolSettingsKey.LOL_HIGHLIGHTS_VIDEO_RESOLUTION, resolution);
      return this.#restartCapture();
    });
    scope.listen(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_VIDEO_FPS, (fps) => {
      this.#settings.set(LolSettingsKey.LOL_HIGHLIGHTS_VIDEO_FPS, fps);
      return this.#restartCapture();
    });
    scope.listen(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_AUDIO_SETTINGS, (audio) => {
      this.#settings.set(LolSettingsKey.LOL_HIGHLIGHTS_AUDIO_SETTINGS, audio);
      return this.#restartCapture();
    });
    scope.listen(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_STORAGE_LIMIT, (value) =>
      this.highlightsStorageLimitChanged(value),
    );
  }

  /** The settings were reset, or could be read after all. */
  async #onOtherSettings(): Promise<void> {
    this.#folders.restoreStorageLimit();
    await this.#restartCapture();
    await this.onHighlightsToggle(Boolean(this.isHighlightAllowed()));
  }

  async #restartCapture(): Promise<void> {
    if (!this.#attempt || this.#isEnding) return;
    this.stopCapturing();
    await this.startCapturing();
  }
}
