import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { AudioRecordingMode, type CaptureResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import type { ProgramScript } from '@corvantile/platform/system/scripted/scripted-programs';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { describe, expect, test, vi } from 'vitest';
import { platformWithPlugin } from '../../core/corvcap/capture-plugin.fixture';
import { type CaptureServerState, type ClipSaved, SERVER_WINDOW, STOP_CORV_CAP } from './capture-protocol';
import { SERVER_END_LIMIT_MS, SERVER_START_LIMIT_MS } from './capture-server';
import { CLIP_LIMIT_MS } from './pending-clips';
import { START_WAIT_MS, TICK_MS, VideoCaptureServiceImpl } from './video-capture-service.impl';
import { ClipRefused } from './video-capture-service.types';

const [PBE, LIVE] = [22848, 5426];
const CAN_RECORD = { stdout: '{"recordingEnabled":true}' };
const FRESH = { time: 9, logoAgo: 9, StartCaptureAgo: 9, clientStats: { API: 'DX11', DrawnAgo: 0 } };
const RECORDING = { ...FRESH, logoAgo: 1, StartCaptureAgo: 1, AFrame: 50, VFrame: 30 };

function setUp(shortRuns: ProgramScript = CAN_RECORD, helpers = platformWithPlugin()) {
  const { clock, bus, own } = testBed();
  const { native, programs } = helpers;
  programs.answer('corv-cap', ({ args }) => (args.length > 0 ? shortRuns : undefined));
  const pids = new Map([[LIVE, 42]]);
  const games = { getGameRunningInfo: (classId: number) => ({ classId, name: '', pid: pids.get(classId) }) };
  const service = own(
    new VideoCaptureServiceImpl({ getAppStoragePath: () => '/data' }, bus, games, helpers, clock),
  );
  const results: CaptureResult[] = [];
  own(bus.addEventListener(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, (result) => results.push(result)));

  const servers = () => programs.startsOf('corv-cap').filter(({ args }) => args.length === 0);
  const tick = (count = 1) => clock.advance(count * TICK_MS);
  const start = (audio: AudioRecordingMode = AudioRecordingMode.System) =>
    service.startCapture([PBE, LIVE], 1920, 1080, 29.97, audio, 0);

  /** The newest server opens its window, and ends when it is told to. */
  function serverComesUp() {
    const program = servers().at(-1)!;
    const onMessage = (message: string | number) => {
      if (message === STOP_CORV_CAP) program.exit();
    };
    const window = native.addWindow({ ...SERVER_WINDOW, onMessage });
    void program.ended.then(() => native.removeWindow(window));
    const say = (status: CaptureServerState | ClipSaved) => program.print(JSON.stringify(status));
    return { program, window, say };
  }

  async function untilServer(audio?: AudioRecordingMode) {
    await service.start();
    await start(audio);
    await tick();
    return serverComesUp();
  }
  return {
    helpers,
    clock,
    bus,
    own,
    service,
    pids,
    results,
    servers,
    tick,
    start,
    serverComesUp,
    untilServer,
  };
}

describe('whether it records', () => {
  test.for<[string, ProgramScript]>([
    ['says no', { stdout: '{"recordingEnabled":false}' }],
    ['prints no JSON', { stdout: 'oops' }],
    ['fails', { ...CAN_RECORD, exitCode: 1 }],
    ['runs out of time', { timedOut: true }],
  ])('not when the environment test %s', async ([, script]) => {
    const { service, start } = setUp(script);
    await service.start();
    expect([await start(), service.isCaptured, service.isInstalled]).toEqual([false, false, true]);
  });

  test('again when a test that had no time at the start is made for the next match', async () => {
    const { service, helpers, start } = setUp({ timedOut: true });
    await service.start();
    helpers.programs.answer('corv-cap', CAN_RECORD);
    expect([await start(), await start(), helpers.programs.startsOf('corv-cap').length]).toEqual([
      true,
      true,
      2,
    ]);
  });

  test('not without helper files, and not without games', async () => {
    const bare = setUp(CAN_RECORD, platformWithPlugin({}));
    await bare.service.start();
    expect([await bare.start(), bare.helpers.programs.history]).toEqual([false, []]);
    await expect(bare.service.convertRAWSamplesToMP4('a', 'b', 'c')).rejects.toThrow(
      'corv-cap.exe not found',
    );

    const { service } = setUp();
    await service.start();
    expect([await service.startCapture([], 1, 1, 1, 0, 0), service.isCaptured]).toEqual([false, false]);
  });

  test('a slow environment test lets the start go on, and a capture waits for it', async () => {
    const { service, helpers, clock, start } = setUp({ ...CAN_RECORD, keepsRunning: true });
    const started = service.start();
    const environmentTest = await vi.waitUntil(() => helpers.programs.history[0], 20_000);
    await clock.advance(START_WAIT_MS);
    await started;
    const stopped = start();
    service.stopCapture();
    const wanted = start();
    environmentTest.exit();
    expect([await stopped, await wanted, service.isCaptured]).toEqual([false, true, true]);
  });
});

describe('the capture loop', () => {
  test.for([
    [AudioRecordingMode.Game, 42],
    [AudioRecordingMode.System, 0],
    [AudioRecordingMode.None, -1],
  ] as const)('with audio mode %i starts a server that has reported, once', async ([audio, source]) => {
    const { untilServer, tick } = setUp();
    const { window, program, say } = await untilServer(audio);
    for (const line of ['', 'not JSON', '7', '{}']) program.print(line);
    await tick();
    say(FRESH);
    await tick();
    say({ ...RECORDING, logoAgo: 9 });
    await tick();
    expect(window.received).toEqual(['HB', 'HB', `START|1920|1080|29.97|${source}|0|`, 'HB']);
  });

  test('waits for a game, prefers the earlier id, and follows a restart and a lost client', async () => {
    const { service, helpers, pids, start, tick } = setUp();
    await service.start();
    pids.clear();
    await start();
    await tick(2);
    pids.set(LIVE, 42);
    await tick(2);
    pids.set(PBE, 43);
    await tick(2);
    helpers.native.events.clear();
    await tick(2);
    expect(helpers.programs.startsOf('corv-injector').map(({ args }) => args[0])).toEqual(['42', '43', '43']);
    expect(service.isInjected).toBe(true);
  });

  test.for([
    [AudioRecordingMode.Game, ['42', '43']],
    [AudioRecordingMode.System, ['0']],
  ] as const)('with audio mode %i records before and after a reconnect: %j', async ([audio, sources]) => {
    const { untilServer, helpers, pids, tick } = setUp();
    const { window, say } = await untilServer(audio);
    say(FRESH);
    // On a PC that loads a match, the server may be slow to answer that it has begun.
    const send = vi.spyOn(helpers.native, 'sendDataMessage');
    send.mockImplementation(async (_window, text) => {
      window.received.push(text);
      if (text.startsWith('START')) throw new Error('no answer');
      return 1;
    });
    await tick();
    send.mockRestore();
    say(RECORDING);
    pids.set(LIVE, 43);
    await tick(4);
    const starts = window.received
      .map((text) => String(text).split('|'))
      .filter(([name]) => name === 'START');
    expect(starts.map((fields) => fields[4])).toEqual(sources);
  });

  test('gives a slow server its time, then tries another', async () => {
    const { service, clock, servers, start, tick } = setUp();
    await service.start();
    await start();
    await clock.advance(SERVER_START_LIMIT_MS);
    expect(servers()).toHaveLength(1);
    await tick();
    expect(servers().map(({ running }) => running)).toEqual([false, true]);
    service.stopCapture();
    expect(servers()[1]!.running).toBe(false);
  });

  test('bears with one missed heartbeat, and replaces a server that stays hung', async () => {
    const { untilServer, servers, tick } = setUp();
    const { window, program } = await untilServer();
    for (const hung of [true, false, true]) {
      window.hung = hung;
      await tick();
    }
    expect(program.running).toBe(true);
    await tick(2);
    expect(servers().map(({ running }) => running)).toEqual([false, true]);
  });

  test.for(['before it answers', 'after it has answered'])(
    'bears with a server that writes a clip for ten seconds, %s',
    async (when) => {
      const { service, clock, servers, untilServer } = setUp();
      const { window, say } = await untilServer();
      const { promise: written, resolve: finish } = Promise.withResolvers<number>();
      const answer = window.onMessage;
      if (when === 'before it answers') window.onMessage = () => written;
      // So that two heartbeats are due before the clip's time is over.
      await clock.advance(100);
      const clip = service.recordVideo('a.mp4', -2, -1);
      window.hung = when === 'after it has answered';
      await clock.advance(CLIP_LIMIT_MS - 50);
      window.hung = false;
      window.onMessage = answer;
      finish(0);
      say({ ...FRESH, command: 'HLSAVED', path: 'a.mp4', before: -2, after: -1 });
      expect([await clip, servers().length]).toMatchObject([{ path: 'a.mp4' }, 1]);
    },
  );

  test.for([
    ['ends when asked', { ends: true, hung: false }],
    ['ignores the request', { ends: false, hung: false }],
    ['is hung', { ends: false, hung: true }],
  ] as const)('replaces a left-over server that %s', async ([, { ends, hung }]) => {
    const { service, helpers, servers, start, tick } = setUp();
    const onMessage = () => {
      if (ends) helpers.native.removeWindow(leftover);
    };
    const leftover = helpers.native.addWindow({ ...SERVER_WINDOW, hung, onMessage });
    await service.start();
    await start();
    await tick();
    expect(leftover.received).toEqual(hung ? [] : [STOP_CORV_CAP]);
    expect([helpers.native.windows, servers().length]).toEqual([[], 1]);
  });

  test('tells when the game has not drawn for more than two seconds', async () => {
    const { service, untilServer } = setUp();
    const { say } = await untilServer();
    const after = (DrawnAgo: number) => (
      say({ clientStats: { DrawnAgo } }),
      service.isGameImageHookDisabled()
    );
    expect([service.isGameImageHookDisabled(), after(2000), after(2001)]).toEqual([false, false, true]);
  });
});

describe('clips', () => {
  test('are told apart by their path, whichever way its slashes lean', async () => {
    const { service, clock, untilServer } = setUp();
    const { window, say } = await untilServer();
    const clip = service.recordVideo('C:\\clips\\a.mp4', -9000, -500.5);
    await expect(service.recordVideo('C:/clips/a.mp4', -1, 0)).rejects.toThrow(
      'Already pending video "C:/clips/a.mp4"',
    );
    expect(window.received).toEqual(['HL|-9000|-500.5|C:/clips/a.mp4|']);
    // A busy computer
    await clock.advance(15_000);
    for (const path of ['C:/clips/b.mp4', 'C:/clips/a.mp4']) {
      say({ ...RECORDING, command: 'HLSAVED', path, before: -8000, after: -400 });
    }
    expect(await clip).toEqual({ path: 'C:/clips/a.mp4', from: -8000, to: -400, hash: '' });
    expect(loggedText()).toContain("can't find video pending for C:/clips/b.mp4");
  });

  test('fail after their time, or at the stop', async () => {
    const { service, clock, untilServer } = setUp();
    await untilServer();
    const failureOfClip = () => service.recordVideo('a.mp4', -2, -1).catch((reason: unknown) => reason);
    const unanswered = failureOfClip();
    await clock.advance(CLIP_LIMIT_MS);
    expect(await unanswered).toEqual(new Error('Timeout while recording "a.mp4"'));
    const interrupted = failureOfClip();
    service.stopCapture();
    expect(await interrupted).toBe('Capturing was stopped');
  });

  test.for<[ProgramScript, string, boolean]>([
    [{ exitCode: 3 }, 'corv-cap64.exe exited with code 3', true],
    [{ exitCode: 0xffffffff }, 'corv-cap64.exe exited with code 4294967295', true],
    [{ exitCode: 0xc0000005 }, 'exited with code 3221225477', false],
    [{ error: new Error('spawn EACCES') }, 'spawn EACCES', false],
    [{ timedOut: true }, 'did not end in time', false],
  ])(
    'a conversion that fails says why, and if the clip is to blame: %j',
    async ([script, message, isRefused]) => {
      const { service } = setUp(script);
      await service.start();
      const failure = await service.convertRAWSamplesToMP4('raw', 'video', 'image').catch((error) => error);
      expect([String(failure), failure instanceof ClipRefused]).toEqual([
        expect.stringContaining(message),
        isRefused,
      ]);
    },
  );
});

describe('the stop', () => {
  test('reports the last status; a later line changes nothing, and a server that lingers is killed', async () => {
    const { service, clock, results, untilServer } = setUp();
    const { window, program, say } = await untilServer();
    window.onMessage = () => 0;
    say(RECORDING);
    service.stopCapture();
    say(RECORDING);
    await clock.advance(0);
    expect([service.isCaptured, window.received, program.running]).toEqual([
      false,
      ['STOP|', STOP_CORV_CAP],
      true,
    ]);
    await clock.advance(SERVER_END_LIMIT_MS);
    expect([program.killed, clock.pendingTimers]).toEqual([true, 0]);

    service.stopCapture();
    expect(results).toEqual([
      { graphicAPI: 'DX11', audioFrames: 50, videoFrames: 30, errors: [] },
      { graphicAPI: 'UNKNOWN', audioFrames: 0, videoFrames: 0, errors: ['NOT_INJECTED'] },
    ]);
  });

  test("the next capture takes no line of the last one's server", async () => {
    const { service, results, start, untilServer } = setUp();
    const { window, program, say } = await untilServer();
    window.onMessage = () => 0;
    service.stopCapture();
    await start();
    say(RECORDING);
    service.stopCapture();
    program.exit();
    expect(results[1]).toMatchObject({ graphicAPI: 'UNKNOWN' });
  });

  test('ends the server although a listener of the result fails', async () => {
    const { service, bus, own, clock, untilServer } = setUp();
    const { program } = await untilServer();
    own(bus.addEventListener(DesktopEventBusKeys.CAPTURE_RESULT_EVENT, () => expect.fail('listener')));
    expect(() => service.stopCapture()).toThrow('listener');
    await clock.advance(0);
    expect([service.isCaptured, program.running]).toEqual([false, false]);
  });
});
