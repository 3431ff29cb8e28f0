import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import type { StageMessage } from '@corvantile/corv-shared/desktop/types/helper-stage';
import { makeClip, type VideoFormat } from '../video/make-clip';
import { writeWhole } from '../write-whole';
import type { Helper } from './helper';

const WM_DESTROY = 2;
const STATUS_PERIOD_MS = 1000;
const AUDIO_FRAME_MS = 20;
const NO_SOUND = '-1';

/** Long enough to be in the way of the app's next start. */
const LIFE_WITHOUT_HEARTBEAT_MS = 5 * 60_000;

const now = () => Math.round(performance.now());

interface Recording extends VideoFormat {
  startedAt: number;
  /** The id of the process whose sound it records, or an audio mode. */
  soundSource: string;
}

/** `corv-cap.exe` without arguments. Once started it "remembers" any stretch of the past that it is asked for. */
class CaptureServer {
  #heartbeatAt = 0;
  #logoAt = 0;
  #startAt = 0;
  #recording: Recording | undefined;

  constructor(private readonly helper: Helper) {}

  onMessage(message: StageMessage): number {
    if (message === WM_DESTROY) {
      this.helper.note('destroy');
      // Its last line reaches an app that has stopped listening.
      void this.report().then(() => process.exit());
    } else if (typeof message === 'string') {
      this.#obey(message.split('|'));
      void this.report().then(() => this.helper.note(message));
    }
    return 0;
  }

  report(news: object = {}): Promise<void> {
    const time = now();
    const { startedAt = time, fps = 0, soundSource = NO_SOUND } = this.#recording ?? {};
    if (time - this.#heartbeatAt > LIFE_WITHOUT_HEARTBEAT_MS) process.exit();
    return this.helper.print({
      time,
      logoAgo: time - this.#logoAt,
      StartCaptureAgo: time - this.#startAt,
      clientStats: { API: 'DX11', DrawnAgo: 16 },
      VFrame: Math.floor(((time - startedAt) * fps) / 1000),
      AFrame: soundSource === NO_SOUND ? 0 : Math.floor((time - startedAt) / AUDIO_FRAME_MS),
      ...news,
    });
  }

  #obey([command, ...fields]: string[]): void {
    if (command === 'HB') this.#heartbeatAt = now();
    // Every other command ends with a separator, and counts for nothing without it.
    if (fields.pop() !== '') return;
    const [first, second, third] = fields.map(Number) as [number, number, number];
    if (command === 'LOGO' && first === fields[1]?.length) this.#logoAt = now();
    if (command === 'STOP') this.#recording = undefined;
    if (command === 'HL') this.#saveClip(first, second, fields[2]!);
    if (command === 'START') {
      this.#startAt = now();
      this.#recording = {
        width: first,
        height: second,
        fps: third,
        soundSource: fields[3]!,
        startedAt: now(),
      };
    }
  }

  #saveClip(t1: number, t2: number, path: string): void {
    const recording = this.#recording;
    if (!recording || !(t1 < t2)) return;
    const frames = Math.ceil(((t2 - t1) * recording.fps) / 1000);
    const save = () => {
      mkdirSync(dirname(path), { recursive: true });
      writeWhole(path, makeClip(recording, frames));
      this.helper.note(`sound of ${recording.soundSource}`);
      void this.report({ command: 'HLSAVED', path, before: t1, after: t1 + (frames * 1000) / recording.fps });
    };
    const { clipTakesMs } = this.helper.faults;
    if (clipTakesMs) {
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, clipTakesMs);
      return save();
    }
    // A clip that ends in the future is written when that has come.
    setTimeout(save, Math.max(t2, 0));
  }
}

export async function serveCapture(helper: Helper): Promise<void> {
  const server = new CaptureServer(helper);
  helper.desktop.openWindow({
    className: 'STATIC',
    title: 'CORV-CAP-SERVER',
    isHung: () => helper.faults.hung === true,
    onMessage: (message) => server.onMessage(message),
  });
  setInterval(() => void server.report(), STATUS_PERIOD_MS);
  await server.report();
  helper.note('ready');
}
