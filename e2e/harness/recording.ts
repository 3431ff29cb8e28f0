import { readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import { TICK_MS } from '@corvantile/common/services/video-capture-service/video-capture-service.impl';
import type { PageDriver } from './page-driver';
import type { Story } from './story';
import { until } from './until';

export interface Playback {
  seconds: number;
  width: number;
  height: number;
  /** The stand-in's clips end with a light bar across the whole picture. */
  showedLastFrame: boolean;
}

/** The ids of the stand-in helpers' processes, or of those whose command line ends in a certain way. */
export function helperProcesses(story: Story, ending = ''): number[] {
  return story
    .processes()
    .filter(({ commandLine }) => commandLine.includes(basename(story.standIns.captureHelpers.stage)))
    .filter(({ commandLine }) => commandLine.trim().endsWith(ending))
    .map(({ pid }) => pid);
}

/** What the server of this process id has been told and has done. */
export function serverJournal({ standIns }: Story, serverPid: number): string[] {
  return standIns.captureHelpers
    .journal('server')
    .flatMap(({ pid, what }) => (pid === serverPid ? what : []));
}

/** The id by which the running server knows itself. Under Wine this system has another one for it. */
function runningServer(story: Story): number | undefined {
  const [found] = helperProcesses(story, 'corv-cap.exe');
  const newest = story.standIns.captureHelpers.journal('server').findLast(({ what }) => what === 'started');
  if (!found || !newest || found === newest.pid) return found && newest?.pid;
  const mayBeIt = story.computer.isWindows && !serverJournal(story, newest.pid).includes('destroy');
  return mayBeIt ? newest.pid : undefined;
}

/**
 * Hurries the capture loop until it has launched a server, and gives the id by which that knows itself. No leaps
 * while a helper runs: the app would give up on one that has had no time to start.
 */
export function tickUntilServer(story: Story): Promise<number> {
  return until('a capture server', async () => {
    if (helperProcesses(story).length === 0) await story.hurry(TICK_MS);
    return runningServer(story);
  });
}

/** Hurries the capture loop until a server records, and gives its id. */
export async function tickUntilRecording(story: Story): Promise<number> {
  const server = await tickUntilServer(story);
  await until('the server to be ready', () => serverJournal(story, server).includes('ready'));
  await until('the recording', async () => {
    await story.hurry(TICK_MS);
    return serverJournal(story, server).some((what) => what.startsWith('START|'));
  });
  return server;
}

/** Plays a video file to its end in a page, fast. */
export async function play(page: PageDriver, file: string): Promise<Playback> {
  return page.evaluate(`(async () => {
    const bytes = Uint8Array.from(atob('${await readFile(file, 'base64')}'), (unit) => unit.charCodeAt(0));
    const video = Object.assign(document.createElement('video'), { muted: true, defaultPlaybackRate: 8 });
    video.src = URL.createObjectURL(new Blob([bytes], { type: 'video/mp4' }));
    await new Promise((resolve, reject) => {
      video.onended = resolve;
      video.onerror = () => reject(new Error(video.error.message));
      video.play().catch(reject);
    });
    // At this speed frames are dropped, perhaps the last one too.
    await new Promise((resolve) => Object.assign(video, { onseeked: resolve, currentTime: video.duration - 0.01 }));
    const { duration: seconds, videoWidth: width, videoHeight: height } = video;
    const picture = new OffscreenCanvas(width, height).getContext('2d');
    picture.drawImage(video, 0, 0);
    const greenAtRightEdge = (y) => picture.getImageData(width - 4, y, 1, 1).data[1];
    return { seconds, width, height, showedLastFrame: greenAtRightEdge(height / 2 + 6) > 180 && greenAtRightEdge(0) < 80 };
  })()`);
}
