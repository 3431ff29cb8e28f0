import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { TICK_MS } from '@corvantile/common/services/video-capture-service/video-capture-service.impl';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import {
  AudioRecordingMode,
  type HighlightClipResult,
} from '@corvantile/corv-shared/desktop/types/video-capture';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import {
  helperProcesses,
  play,
  serverJournal,
  tickUntilRecording,
  tickUntilServer,
} from './harness/recording';
import type { Story } from './harness/story';
import { until } from './harness/until';

/**
 * The pid lies above 4,194,304, the highest that Linux gives out, so it belongs to no real process
 * there.
 */
const GAME = { classId: OwGameId.LCU, name: 'League of Legends', pid: 5_000_123 };

/** The game module's part. */
function recorderOf(story: Story) {
  const call = <Result = void>(method: string, ...args: unknown[]) =>
    story.callService<Result>('video-capture-service', method, ...args);
  return {
    call,
    // Either of two games would do, and the launched one is the second. Size, rate and the last 0
    // come back in the helper's START line.
    start: () =>
      call<boolean>(
        'startCapture',
        [OwGameId.LCU_PBE, GAME.classId],
        1280,
        720,
        30,
        AudioRecordingMode.Game,
        0,
      ),
    // Times are milliseconds relative to the request, so -6000 to -1000 is a clip of 5 seconds
    // that ended one second ago.
    clip: (name: string, t1: number, t2: number) =>
      call<HighlightClipResult>('recordVideo', join(story.root, 'clips', `${name}.mp4`), t1, t2),
  };
}

/** Starts the app, the game and a capture. */
async function startCapturing(story: Story) {
  const app = await story.start();
  await story.standIns.games.launchGame(GAME);
  const recorder = recorderOf(story);
  // The start is asked for again until it returns true, as the launched game need not be known to
  // the app at once.
  await until('the capture to be accepted', recorder.start);
  return { app, recorder };
}

const noHelperRuns = (story: Story) =>
  until('the end of all helpers', () => helperProcesses(story).length === 0);

test('a game is recorded through a crash of the helper, both clips play, and nothing runs afterwards', async () => {
  const story = await beginStory();
  const { games, captureHelpers } = story.standIns;
  const { recorder } = await startCapturing(story);
  const page = await story.window();
  await page.evaluate(
    `__DESKTOP__BRIDGE__.eventBus.addEventListener('CAPTURE_RESULT_EVENT', (result) => (window.result = result))`,
  );
  // The logo goes over as a plain list of bytes. The helper gets it as base64, and the 8 in its
  // message is the length of that text: four bytes make eight characters.
  await recorder.call('setLogo', [...Buffer.from('logo')], 30, 30);

  const server = await tickUntilRecording(story);
  expect(serverJournal(story, server)).toEqual(
    expect.arrayContaining(['HB', 'LOGO|8|bG9nbw==|30|30|', `START|1280|720|30|${GAME.pid}|0|`]),
  );
  const first = await recorder.clip('first', -6000, -1000);
  expect(first).toMatchObject({ from: -6000, to: -1000, hash: '' });

  captureHelpers.crash('server');
  // Once no helper is left, the next server found is surely a new one and not the crashed one.
  await noHelperRuns(story);
  const replacement = await tickUntilRecording(story);
  // The logo was set only once, so the service itself has to remember it and send it to the new
  // server.
  expect(serverJournal(story, replacement)).toContain('LOGO|8|bG9nbw==|30|30|');
  const second = await recorder.clip('second', -12_500, -500);
  expect(serverJournal(story, replacement)).toContain(`sound of ${GAME.pid}`);

  await games.exitGame(GAME.classId);
  const rejoined = { ...GAME, pid: GAME.pid + 1 };
  await games.launchGame(rejoined);
  // The game is back under another pid while the same server goes on. Each try moves the clock by
  // a tick and takes a clip, until the journal names the new process as the source of the sound.
  await until('the sound of the match that the player is back in', async () => {
    await story.hurry(TICK_MS);
    await recorder.clip('third', -2000, -1000);
    return serverJournal(story, replacement).includes(`sound of ${rejoined.pid}`);
  });

  await games.exitGame(GAME.classId);
  await recorder.call('stopCapture');
  await noHelperRuns(story);
  expect(serverJournal(story, replacement)).toEqual(expect.arrayContaining(['STOP|', 'destroy']));
  // The listener was added before the capture began, so the result is kept in the page even if it
  // came long before this line.
  expect(await until('the result', () => page.evaluate('window.result'))).toMatchObject({
    graphicAPI: 'DX11',
    errors: [],
  });

  const [video, thumbnail] = [join(story.root, 'highlight.mp4'), join(story.root, 'highlight.jpeg')];
  await recorder.call('convertRAWSamplesToMP4', second.path, video, thumbnail);
  const picture = { width: 1280, height: 720, showedLastFrame: true };
  // The lengths follow from the clips' times: -6000 to -1000 is 5 seconds, and -12,500 to -500 is
  // 12.
  expect(await play(page, first.path)).toEqual({ seconds: 5, ...picture });
  expect(await play(page, video)).toEqual({ seconds: 12, ...picture });
  expect(readFileSync(thumbnail, 'latin1')).toContain('JFIF');
  await expect(recorder.call('convertRAWSamplesToMP4', 'no such clip', video, thumbnail)).rejects.toThrow(
    'corv-cap64.exe exited with code 1',
  );
});

test('helpers that start slowly, split their output and say everything twice still give a clip', async () => {
  const story = await beginStory();
  const { captureHelpers } = story.standIns;
  const garbled = { split: true, twice: true };
  captureHelpers.misbehave('test', { slow: true });
  captureHelpers.misbehave('injector', garbled);
  captureHelpers.misbehave('server', { slow: true });
  await story.start();
  await story.standIns.games.launchGame(GAME);
  const recorder = recorderOf(story);
  // Not awaited yet: the test helper is still slow, and its behaviour is changed while the request
  // is under way.
  const accepted = recorder.start();
  await until('the request', () => story.log('common').includes('start capture for games'));
  captureHelpers.misbehave('test', garbled);
  expect(await accepted).toBe(true);

  const server = await tickUntilServer(story);
  // Another tick passes while the server is still starting. It must not make the app start a
  // second one beside it.
  await story.jump(TICK_MS);
  expect(helperProcesses(story)).toEqual([server]);
  captureHelpers.misbehave('server', garbled);
  await until('the server to be ready', () => serverJournal(story, server).includes('ready'));
  await tickUntilRecording(story);
  // The name has a space and letters beyond ASCII, which must survive the way to the helper and
  // back.
  expect(await recorder.clip('größer 大会', -2000, -1000)).toMatchObject({ from: -2000, to: -1000 });
  // The exact list proves that the injector ran once and injected once, though its output came in
  // pieces and twice.
  expect(captureHelpers.journal('injector').map(({ what }) => what)).toEqual([
    'started',
    `injected ${GAME.pid}`,
  ]);

  captureHelpers.misbehave('server', { silent: true });
  // The catch is attached at once, since the clip fails during the jump, when nobody awaits it
  // yet. It also turns the error into a text for the check below.
  const unconfirmed = recorder.clip('unconfirmed', -2000, -1000).catch(String);
  await story.jump(2 * TICK_MS);
  expect(await unconfirmed).toContain('Timeout while recording');

  // Not even one that takes no message any more outlives the app.
  captureHelpers.misbehave('server', { hung: true });
  await story.quit();
  await noHelperRuns(story);
});

test('the server of a crashed app is replaced after the restart, and a quit ends the new one', async () => {
  const story = await beginStory();
  const { app, recorder } = await startCapturing(story);
  const leftover = await tickUntilRecording(story);
  // SIGKILL leaves the app no chance to tidy up, so its helper stays behind.
  process.kill(app.pid, 'SIGKILL');
  await app.exited;
  expect(helperProcesses(story)).toEqual([leftover]);

  await story.start();
  // Nothing has asked for a capture since the restart, so the start alone must have ended the
  // leftover helper.
  await noHelperRuns(story);
  await until('the capture to be accepted', recorder.start);
  const server = await tickUntilRecording(story);
  const { path } = await recorder.clip('after the restart', -3000, 0);
  expect(await play(await story.window(), path)).toMatchObject({ seconds: 3, showedLastFrame: true });

  await story.quit();
  // There is no waiting here: by the time the quit is done, the helper must be gone already.
  expect(helperProcesses(story)).toEqual([]);
  expect(serverJournal(story, server)).toContain('destroy');
});
