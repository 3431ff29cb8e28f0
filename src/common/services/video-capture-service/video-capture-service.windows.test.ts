import assert from 'node:assert/strict';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { test, type TestContext } from 'node:test';
import { AudioRecordingMode } from '@corvantile/corv-shared/desktop/types/video-capture';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import { stagedCapturePlatform } from '@corvantile/platform/capture/staged/staged-capture-platform';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { createSystem } from '@corvantile/platform/system/create-system';
import { CaptureHelpers } from '@corvantile/stand-ins/capture-helpers/capture-helpers';
import { folderFor, until } from '@corvantile/testing/windows/helpers';
import { TICK_MS, VideoCaptureServiceImpl } from './video-capture-service.impl';

const { native, programs } = createSystem();

/** The stand-in helpers as programs, and nothing but the real calls of Windows between them and the service. */
function setUp(t: TestContext) {
  const helpers = new CaptureHelpers(join(import.meta.dirname, 'capture-helpers.windows.fixture.mjs'), {
    usesWindows: true,
  });
  const platform = { ...stagedCapturePlatform(helpers.stage, programs), native };
  const game = programs.start(process.execPath, ['-e', 'setInterval(() => {}, 1000)']);
  const games = { getGameRunningInfo: (classId: number) => ({ classId, name: 'Game', pid: game.pid }) };
  const clock = new ManualClock();
  const service = new VideoCaptureServiceImpl(
    { getAppStoragePath: () => 'C:\\' },
    new BaseEventBus(),
    games,
    platform,
    clock,
  );
  t.after(async () => {
    await service[Symbol.asyncDispose]();
    game.kill();
    helpers[Symbol.dispose]();
  });
  const heard = () => helpers.journal('server').map(({ what }) => what);
  const count = (what: string) => heard().filter((entry) => entry.startsWith(what)).length;
  const launches = t.mock.method(platform.programs, 'start');
  const tickUntil = (condition: () => boolean) =>
    until(() => {
      clock.jump(TICK_MS);
      return condition();
    });

  async function record(): Promise<void> {
    const [launched, ready, started] = [launches.mock.callCount(), count('ready'), count('START|')];
    await service.start();
    assert.ok(await service.startCapture([1], 640, 360, 30, AudioRecordingMode.Game, 0));
    await tickUntil(() => launches.mock.callCount() > launched);
    // No leaps meanwhile, or the service would give up on a server that has had no time to start.
    await until(() => count('ready') > ready);
    await tickUntil(() => count('START|') > started);
  }
  return { helpers, platform, game, service, heard, record };
}

void test('window messages and a named event carry a whole recording', async (t) => {
  const { helpers, game, service, heard, record } = setUp(t);
  service.setLogo(Buffer.alloc(30_000, 7), 30, 30);
  await record();
  assert.deepEqual([service.isInjected, service.isRunning], [true, true]);
  assert.ok(heard().includes(`START|640|360|30|${game.pid}|0|`));
  assert.ok(heard().includes(`LOGO|40000|${'BwcH'.repeat(10_000)}|30|30|`));

  const file = join(folderFor(t), 'größer 大会.mp4');
  const clip = await service.recordVideo(file, -3000, -1000);
  assert.deepEqual(clip, { path: file.replaceAll('\\', '/'), from: -3000, to: -1000, hash: '' });
  assert.equal(readFileSync(file).toString('latin1', 4, 8), 'ftyp');

  helpers.misbehave('server', { clipTakesMs: 4000 });
  const late = join(folderFor(t), 'late.mp4');
  const lateClip = service.recordVideo(late, -3000, -1000);
  assert.ok(!existsSync(late), 'the app stood still for as long as the server wrote');
  assert.equal((await lateClip).from, -3000);

  game.kill();
  await until(() => !service.isInjected);
  service.stopCapture();
  await until(() => !service.isRunning);
  assert.ok(heard().includes('STOP|') && heard().includes('destroy'));
});

void test('a left-over server that takes no message is ended and replaced', async (t) => {
  const { helpers, platform, service, heard, record } = setUp(t);
  const leftover = platform.programs.start('corv-cap.exe', []);
  t.after(() => leftover.kill());
  await until(() => heard().includes('ready'));
  helpers.misbehave('server', { hung: true });
  await service.start();
  await leftover.ended;
  assert.ok(!heard().includes('destroy'));
  helpers.behave('server');
  await record();
});
