/*
 * Records games through a helper program. `start` has the helper test whether this computer can
 * record; `startCapture` then sets off a tick that puts the client into the game, gets the server
 * running and gives it its orders, one step at a time. The server's status lines flow back through
 * `#onStatus`, where they steer the next orders and confirm the clips that `recordVideo` is
 * waiting for. Everything that belongs to one recording hangs on `#capture`, and `#endCapture`
 * takes it down in a fixed order.
 */
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import {
  type AudioRecordingMode,
  type HighlightClipResult,
  VideoCaptureErrors,
} from '@corvantile/corv-shared/desktop/types/video-capture';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { CapturePlatform } from '@corvantile/platform/capture/capture-platform.types';
import { ProgramError } from '@corvantile/platform/system/programs/program-error';
import { CorvCapInjector } from '../../core/corvcap/corvcap-injector';
import { parseHelperOutput } from '../../core/corvcap/helper-output';
import { bytesToBase64 } from '../../utils/encoding';
import type { AppSettingsService } from '../app-settings-service/app-settings-service.types';
import type { GameManagerService } from '../game-manager-service/game-manager-service.types';
import { logger } from './capture-log';
import {
  type CaptureServerState,
  clipCommand,
  type Command,
  hasNotReceived,
  isClipSaved,
  type Logo,
  logoCommand,
  type RecordingSettings,
  startCommand,
} from './capture-protocol';
import { CaptureServer } from './capture-server';
import { CLIP_LIMIT_MS, PendingClips } from './pending-clips';
import { ClipRefused, type VideoCaptureService } from './video-capture-service.types';

/**
 * A tick takes one step, so a new capture needs several: at best the client at 0 s, the server at
 * 5 s and the orders at 10 s.
 */
export const TICK_MS = 5000;

/** How long the app's start waits for the environment test. A slower test still counts once it has answered. */
export const START_WAIT_MS = 500;

const ENVIRONMENT_TEST_LIMIT_MS = 30_000;
const CONVERSION_LIMIT_MS = 5 * MINUTE;
/** Windows tells a crash, and that it has ended a program itself, by far larger numbers of either sign. */
const LARGEST_EXIT_CODE = 0xffff;
const LONGEST_PAUSE_IN_DRAWING_MS = 2000;

type Settings = Pick<AppSettingsService, 'getAppStoragePath'>;
type Games = Pick<GameManagerService, 'getGameRunningInfo'>;

/** From `startCapture` to `stopCapture`. */
interface Capture extends RecordingSettings {
  /**
   * In order of preference: the first one with a running process is recorded.
   */
  readonly gameIds: readonly number[];
  readonly ticks: Disposable;
  /** 0 until a game has been found. */
  gamePid: number;
  /**
   * Undefined until the server has written a line; no logo goes out before that.
   */
  lastStatus?: CaptureServerState;
  /** The first start command, whose arrival the status tells, or a later one that a server took. */
  lastStart?: Command;
}

export class VideoCaptureServiceImpl implements VideoCaptureService, AsyncDisposable {
  readonly #settings: Settings;
  readonly #bus: BaseEventBus;
  readonly #games: Games;
  readonly #helpers: CapturePlatform;
  readonly #clock: Clock;
  readonly #injector: CorvCapInjector;
  readonly #server: CaptureServer;
  readonly #pendingVideo: PendingClips;
  /**
   * Aborted once, on disposal: it ends running helper programs and turns away a `startCapture`
   * that is still waiting.
   */
  readonly #life = new AbortController();
  /**
   * Moves on with each end of a capture, so that a `startCapture` still waiting for the test can
   * tell that it was called off.
   */
  readonly #stops = new Generation();
  /** Until the environment test has answered. */
  #settingUp: Promise<void> | undefined;
  /**
   * Stays undefined when the test fails, so the next `startCapture` tests again; an answer of "not
   * enabled" is kept.
   */
  #userEnviroment: { recordingEnabled?: boolean } | undefined;
  #logo: Logo | undefined;
  #capture: Capture | undefined;

  constructor(settings: Settings, bus: BaseEventBus, games: Games, helpers: CapturePlatform, clock: Clock) {
    this.#settings = settings;
    this.#bus = bus;
    this.#games = games;
    this.#helpers = helpers;
    this.#clock = clock;
    this.#injector = new CorvCapInjector(helpers, clock, logger, true);
    this.#server = new CaptureServer(helpers, clock, (status) => this.#onStatus(status));
    this.#pendingVideo = new PendingClips(clock);
  }

  /**
   * Still true after `stop`, which leaves the capture in place.
   */
  get isCaptured(): boolean {
    return this.#capture !== undefined;
  }

  get isRunning(): boolean {
    return this.#server.isRunning;
  }

  get isInstalled(): boolean {
    return this.#injector.isReady;
  }

  get isInjected(): boolean {
    return this.#injector.isInjected(this.#capture?.gamePid ?? 0);
  }

  /** Never rejects. */
  async start(): Promise<void> {
    // `#prepare` logs its own failures, so what is caught here is the time limit. The test runs
    // on.
    await withTimeLimit(this.#clock, START_WAIT_MS, this.#prepare()).catch(() =>
      logger.info('the start goes on while the environment is being tested'),
    );
  }

  async startCapture(
    gameIds: readonly number[],
    width: number,
    height: number,
    fps: number,
    audio: AudioRecordingMode,
    bitrate: number,
  ): Promise<boolean> {
    logger.info('start capture for games', gameIds);
    if (gameIds.length === 0) {
      logger.warn('start capture called without any game ids');
      return false;
    }
    // Taken before the wait below; taken after it, a stop during the wait would go unnoticed.
    const isWanted = this.#stops.current();
    // A PC that is still busy with the log-in may have had no time for the test.
    if (!this.#userEnviroment) await this.#prepare();
    if (!isWanted() || this.#life.signal.aborted) return false;
    if (this.#userEnviroment?.recordingEnabled !== true) {
      logger.warn('user`s enviroment not able to record highlights', this.#userEnviroment);
      return false;
    }
    // Halts the ticks of a capture that is still there, or two loops would run.
    this.stop();
    this.#injector.resetResult();
    // The callback names `capture` before its declaration, which works because the first tick
    // comes later than the next line.
    const ticks = this.#clock.every(TICK_MS, () => this.#tick(capture));
    const capture: Capture = { gameIds: [...gameIds], width, height, fps, audio, bitrate, ticks, gamePid: 0 };
    this.#capture = capture;
    this.#tick(capture);
    return true;
  }

  stopCapture(): void {
    logger.info('stopCapture');
    const status = this.#capture?.lastStatus;
    try {
      // Reads the status and the injection result while they are there, as `#endCapture` clears
      // both. Without a status it reports 'UNKNOWN' and no frames.
      this.#bus.dispatchEvent(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, {
        graphicAPI: status?.clientStats?.API ?? 'UNKNOWN',
        audioFrames: status?.AFrame ?? 0,
        videoFrames: status?.VFrame ?? 0,
        errors: this.#injector.lastResult?.injected === true ? [] : [VideoCaptureErrors.NOT_INJECTED],
      });
    } finally {
      // In `finally`, so that a listener that throws cannot leave the recording running.
      this.#endCapture();
    }
  }

  async recordVideo(path: string, t1: number, t2: number): Promise<HighlightClipResult> {
    // This form is the key that the server's confirmation must match: `C:\clips\a.mp4` becomes
    // `C:/clips/a.mp4`.
    const clipPath = path.replaceAll('\\', '/');
    // Comes before the command, so that a path pending already fails without being sent, and no
    // confirmation can arrive too early.
    const confirmed = this.#pendingVideo.add(clipPath);
    logger.info('record video', t1, t2, clipPath);
    // A command that the server does not take is only logged; the caller learns of it when the
    // pending clip expires.
    void this.#server.send(clipCommand(clipPath, t1, t2), CLIP_LIMIT_MS);
    return confirmed;
  }

  /**
   * Reaches the server at a later tick, and only while its status says that it has received no
   * logo.
   */
  setLogo(image: Uint8Array, x: number, y: number): void {
    this.#logo = { base64: bytesToBase64(image), x, y };
  }

  async convertRAWSamplesToMP4(src: string, dst: string, imageFilename: string): Promise<void> {
    // At the app's start the helper's files may not have been looked for yet.
    await this.#settingUp;
    try {
      await this.#runHelper([src, dst, imageFilename], CONVERSION_LIMIT_MS);
    } catch (error) {
      const { exitCode = null, timedOut = false } = error instanceof ProgramError ? error : {};
      // `| 0` folds an unsigned 32-bit code into a signed one: 3221225477 becomes -1073741819 and
      // is thrown on as a crash, while 4294967295 becomes -1 and counts as a refusal.
      if (exitCode === null || timedOut || Math.abs(exitCode | 0) > LARGEST_EXIT_CODE) throw error;
      throw new ClipRefused(`corv-cap64.exe exited with code ${exitCode}`);
    }
  }

  isGameImageHookDisabled(): boolean {
    // Without a status the pause counts as 0, so the answer is false; exactly 2000 ms is false
    // too.
    return (this.#capture?.lastStatus?.clientStats?.DrawnAgo ?? 0) > LONGEST_PAUSE_IN_DRAWING_MS;
  }

  /** Halts the capture loop, and nothing else. */
  stop(): void {
    dispose(this.#capture?.ticks);
  }

  async [Symbol.asyncDispose](): Promise<void> {
    this.#life.abort();
    dispose(this.#injector);
    // Either way the pending clips are rejected. A server is launched only by a capture's ticks,
    // so without a capture there is none to stop.
    if (this.#capture) this.#endCapture();
    else this.#pendingVideo.abandon();
    await this.#server.ended();
  }

  #prepare(): Promise<void> {
    // Callers that overlap share one run, and clearing the field lets a later call try again.
    return (this.#settingUp ??= this.#setUp()
      .catch((error: unknown) => logger.error("Couldn't init CorvCapture-service:", error))
      .finally(() => (this.#settingUp = undefined)));
  }

  async #setUp(): Promise<void> {
    if (!this.#settings.getAppStoragePath())
      return logger.error('can`t start - appStoragePath is not defined');
    if (!(await this.#injector.setup())) return;
    logger.info('check user enviroment');
    const tested = this.#checkEnviroment();
    // Goes by the window alone, whoever launched it, so it belongs before the first capture. It
    // does not wait for the test to answer.
    this.#server.endLeftover();
    await tested;
  }

  async #checkEnviroment(): Promise<void> {
    logger.info("check user's enviroment:", this.#injector.serverPath);
    try {
      this.#userEnviroment = parseHelperOutput(await this.#runHelper(['test'], ENVIRONMENT_TEST_LIMIT_MS));
      const isEnabled = this.#userEnviroment?.recordingEnabled;
      logger.info('corv-cap recording enabled:', isEnabled, 'corvCapIsAlive:', this.isRunning);
    } catch (error) {
      // An abort ends the test on purpose and is no error.
      if (!this.#life.signal.aborted) logger.error('unable to test user`s enviroment ', error);
    }
  }

  async #runHelper(args: string[], timeoutMs: number): Promise<string> {
    const { serverPath } = this.#injector;
    if (!serverPath) throw new Error('corv-cap.exe not found');
    const { stdout } = await this.#helpers.programs.run(serverPath, args, {
      timeoutMs,
      signal: this.#life.signal,
    });
    return stdout;
  }

  /** Takes the first step that is missing: the client in the game, the server, then the server's orders. */
  #tick(capture: Capture): void {
    const { serverPath } = this.#injector;
    if (!serverPath) return logger.error('corv-cap files not found');
    // For ids 1 and 2 with only game 2 running, this gives the process of game 2.
    const pid = capture.gameIds.map((id) => this.#games.getGameRunningInfo(id)?.pid).find(Boolean);
    if (!pid) return;
    if (pid !== capture.gamePid) {
      logger.info(`game process changed ${capture.gamePid} -> ${pid}, re-injecting`);
      capture.gamePid = pid;
      // The old result speaks of another process; without it the next line injects into the new
      // one.
      this.#injector.resetResult();
    }
    if (!this.#injector.lastResult || !this.isInjected) return this.#injector.inject(pid);
    // A server that is writing a clip may be slow to answer, and more heartbeats would only queue
    // up behind it.
    if (this.#server.ensureRunning(serverPath) && !this.#server.isBusy) void this.#giveOrders(capture, pid);
  }

  async #giveOrders(capture: Capture, pid: number): Promise<void> {
    const isAlive = await this.#server.sendHeartbeat(() => !this.#pendingVideo.isEmpty);
    // The capture may have ended or been replaced during the heartbeat.
    if (!isAlive || this.#capture !== capture) return;
    // Queued ahead of the start command, and messages are delivered in their order.
    if (this.#logo && hasNotReceived(capture.lastStatus, 'logoAgo'))
      void this.#server.send(logoCommand(this.#logo));
    const start = startCommand(capture, pid);
    // A reconnect gives the game another process, and the server would go on with the sound of the old one.
    const isOutdated = !isDeepEqual(start, (capture.lastStart ??= start));
    if (!isOutdated && !hasNotReceived(capture.lastStatus, 'StartCaptureAgo')) return;
    // Noted only when taken, so an outdated start is tried again at the next tick.
    if (await this.#server.send(start)) capture.lastStart = start;
  }

  #onStatus(status: CaptureServerState): void {
    if (this.#capture) this.#capture.lastStatus = status;
    if (isClipSaved(status)) this.#pendingVideo.confirm(status);
  }

  #endCapture(): void {
    this.#stops.next();
    // Must come before the field is cleared, since `stop` finds the ticks through it.
    this.stop();
    this.#capture = undefined;
    this.#injector.resetResult();
    this.#pendingVideo.abandon();
    this.#server.stop();
  }
}
