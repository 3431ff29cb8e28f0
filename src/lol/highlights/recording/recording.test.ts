/*
 * Checks which game events start a clip, how moments close together are pooled into stored clips,
 * and when the capture starts and stops. The rule tests call plain functions on hand-built states.
 * The others send states and settings over the bus of a test bed and then look at the mocked
 * capture and the temporary records. Game time inside the states and the bed's clock are separate,
 * so a test that lets time pass has to move both in step.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { LiveApiPlayer } from '@corvantile/game-lol/live-data/live-client-data';
import { livePlayer, liveState } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import { normalizeData } from '@corvantile/game-lol/live-data/normalize-data';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { clientStateOf, player, recordAt } from '../../live-data/live-data.fixture';
import { highlightsBed } from '../highlights.fixture';
import {
  calcHighlightBeforeTime,
  isThereNewHighlightEvent,
  shouldStartHighlightRecording,
} from './clip-rules';

const ME = 'Night Owl';
const GAMES = [OwGameId.LCU, OwGameId.LCU_PBE];

/**
 * Has neither time nor ID yet; `happened` adds both. The loose type lets a row hold fields of
 * different event kinds, at the price that the compiler does not check them.
 */
type Deed = Partial<LiveGameEvent> & Record<string, unknown>;

const kill = (killerGameName: string, victimGameName = 'Foe', ...assistersGameNames: string[]): Deed => ({
  eventName: 'ChampionKill',
  killerGameName,
  victimGameName,
  assistersGameNames,
});
const multikill = (killerGameName: string, killStreak: number): Deed => ({
  eventName: 'Multikill',
  killerGameName,
  killStreak,
});
const happened = (deed: Deed, eventTime: number, eventID: number) =>
  ({ ...deed, eventTime, eventID }) as LiveGameEvent;
const stateWith = (gameTime: number, gameEvents: LiveGameEvent[]) =>
  liveState(gameTime, { gameEvents, players: [livePlayer(ME, { championName: 'ahri' })] });

// Takes the stubbed `fetch` away again, so that one test's answers do not reach the next.
afterEach(() => void vi.unstubAllGlobals());

describe('the rules', () => {
  // The columns are the event, its time, the ID of the last pooled event and the answer. The state
  // stands at 600, so a kill at 598.1 is 1.9 seconds old and still counts, while one at 598 is too
  // old. Names are compared with their case: 'night owl' is not 'Night Owl'.
  test.for<[string, Deed, number, number, boolean]>([
    ['a kill', kill(ME), 598.1, -1, true],
    ['a death', kill('Foe', ME), 600, -1, true],
    [
      'an assist at a turret',
      { eventName: 'TurretKilled', killerGameName: 'Minion', assistersGameNames: [ME] },
      600,
      4,
      true,
    ],
    ['a kill of two seconds ago', kill(ME), 598, -1, false],
    ['a kill that was pooled already', kill(ME), 600, 5, false],
    ["another's multikill", multikill('night owl', 2), 600, -1, false],
    ['first blood', { eventName: 'FirstBlood', recipient: ME }, 600, -1, false],
  ])('whether %s starts a clip', ([, deed, time, lastEventId, starts]) => {
    // The event has ID 5, so a last ID of 4 leaves it new and a last ID of 5 marks it as pooled.
    expect(!!isThereNewHighlightEvent(stateWith(600, [happened(deed, time, 5)]), lastEventId)).toBe(starts);
  });

  test('a clip reaches back to the end of the one before, within bounds', () => {
    // A clip runs two seconds past its last event. After one at 594 it ended at 596, which leaves
    // 4 seconds before 600. An event at 599 would leave less than nothing, so the lower bound of 1
    // second holds; with 0 the upper bound of 15 does.
    expect([0, 594, 599].map((last) => calcHighlightBeforeTime(600, last))).toEqual([15_000, 4000, 1000]);
  });

  // The game tells no tag lines, and calls a hidden player by the champion, as everybody when the user is in streamer mode.
  test.for<[string, LiveApiPlayer, string, string, boolean]>([
    ['a hidden enemy on the own champion', player('', 'Ysolde'), 'Ysolde', 'Friend', false],
    ['the streaming user against him', player('', 'Ysolde'), 'Ysolde', 'Odrin', true],
    ['a named enemy on the own champion', player('Foe#1', 'Ysolde'), 'Ysolde', 'Murk', false],
    ['the streaming user against that one', player('Foe#1', 'Ysolde'), 'Ysolde', 'Odrin', true],
    ['one of both', player('Foe#1', 'Ysolde'), 'Ysolde', 'Ysolde', true],
    ['an enemy of the same name', player('Me#1', 'Vesk'), 'Me', 'Friend', false],
    ['the user against him', player('Me#1', 'Vesk'), 'Me', 'Bot', true],
    ['the user himself to him', player('Me#1', 'Vesk'), 'Me', 'Me', true],
  ])('a kill by %s', ([, enemy, KillerName, VictimName, starts]) => {
    // The user and the enemy share a champion or a game name, so the killer's name alone does not
    // tell them apart. The victim decides: whoever kills Friend, or Murk as Friend's champion, is
    // not on the user's team.
    const players = [
      player('Me#EUW', 'Ysolde', { team: 'ORDER' }),
      player('Friend#EUW', 'Murk', { team: 'ORDER' }),
      enemy,
      player('Bot#EUW', 'Odrin'),
    ];
    const deed = { EventTime: 99, KillerName };
    // A multikill names no victim. It has the time and killer of the kill beside it, and must get
    // the same answer.
    const events = [
      { EventName: 'ChampionKill', ...deed, VictimName },
      { EventName: 'Multikill', ...deed, KillStreak: 2 },
    ];
    // An empty array vanishes in `flatMap`, so a hidden player without a Riot ID is not passed to
    // the client's state.
    const client = clientStateOf(...players.flatMap(({ riotId }) => riotId || []));
    const state = normalizeData(client, recordAt(99, { players, events }), new Map(), {});
    expect(state.gameEvents.map((event) => shouldStartHighlightRecording(event, 'Me#EUW'))).toEqual([
      starts,
      starts,
    ]);
  });
});

/** The CDN answers with the end of the address. */
function serveWatermarks() {
  // Nine characters are enough to tell the two pictures apart by their bytes. The mock is returned
  // so that a test can make single requests fail.
  const fetch = vi.fn(async (url: string) => new Response(url.slice(-9)));
  vi.stubGlobal('fetch', fetch);
  return fetch;
}

async function capturingBed() {
  serveWatermarks();
  const bed = await highlightsBed();
  // The pictures are loaded once this is done, so the capture below starts without moving the
  // clock.
  await bed.service.start();
  await bed.service.startCapturing();
  const events: LiveGameEvent[] = [];
  /** The game reports these deeds at this time, twice as it does. */
  function tell(time: number, ...deeds: Deed[]): void {
    // The ID is the place in the list. Emptying `events` therefore numbers from 0 again, as a new
    // game may.
    for (const deed of deeds) events.push(happened(deed, time, events.length));
    // The second state repeats the same events a second later, which must not pool them twice. The
    // copy keeps a state already sent from changing with the list.
    for (const gameTime of [time, time + 1])
      bed.bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA_STATE_CHANGED, stateWith(gameTime, [...events]));
  }
  /** Start and end of the stored clips. */
  const expectClips = (matchId: number, stretches: number[][]) =>
    expect
      .poll(async () => {
        // Polled, because saving goes on in promises that the test does not hold.
        const records = await bed.db.getAllTempHighlightsByMatchId(matchId);
        return records
          .sort((a, b) => a.startTime - b.startTime)
          .map(({ startTime, endTime }) => [startTime, endTime]);
      })
      .toEqual(stretches);
  return { ...bed, events, tell, expectClips };
}

describe('pooling', () => {
  test('moments within ten seconds make one clip, and the next one begins where that ended', async () => {
    const { tell, clock, expectClips, capture, service, db, userData } = await capturingBed();
    tell(600, kill(ME));
    await clock.advance(9000);
    tell(609, kill('Foe', ME));
    await clock.advance(10_000);
    // From 600 - 15 to 609 + 2.
    await expectClips(123, [[585, 611]]);
    const [record] = await db.getAllTempHighlightsByMatchId(123);
    // `realBeforeMs` counts from the last moment: 585 - 609 is -24 seconds.
    expect(record).toMatchObject({
      index: -1,
      gameName: ME,
      tagLine: 'EUW',
      championSlug: 'ahri',
      realBeforeMs: -24_000,
    });
    // The capture counts back from now, which is 619, ten seconds after the last moment: 585 - 619
    // is -34 and 611 - 619 is -8.
    expect(capture.recordVideo.mock.calls).toEqual([
      [`${userData}/tmpHighlights/123/raw/${record?.name}.mp4`, -34_000, -8000],
    ]);

    // Fifteen seconds back would be 605, inside the first clip, so this one begins at 611.
    tell(620, kill(ME));
    await clock.advance(10_000);
    await expectClips(123, [
      [585, 611],
      [611, 622],
    ]);

    await service.resetGameHighlightsStore();
    await expectClips(123, []);
    expect([existsSync(join(userData, 'tmpHighlights')), service.getNumberOfHLStarted()]).toEqual([false, 0]);
  });

  test("the player's fourth kill waits thirty seconds for a fifth", async () => {
    const { tell, clock, expectClips } = await capturingBed();
    tell(600, kill(ME), multikill(ME, 4));
    await clock.advance(29_000);
    // After an ordinary wait of ten seconds the first fight would already be a clip of its own,
    // ending at 602.
    tell(629, kill(ME), multikill(ME, 5));
    await clock.advance(10_000);
    await expectClips(123, [[585, 631]]);
  });

  test('a clip that fails is counted, and costs no later one', async () => {
    const { tell, clock, expectClips, capture, service } = await capturingBed();
    capture.recordVideo.mockRejectedValueOnce('Capturing was stopped');
    tell(600, kill(ME));
    await clock.advance(10_000);
    await expect.poll(() => capture.recordVideo).toHaveBeenCalled();
    tell(611, kill(ME));
    await clock.advance(10_000);
    // The failed clip would have ended at 602. As it was not saved, it does not shorten this one,
    // which gets its full 15 seconds from 596.
    await expectClips(123, [[596, 613]]);
    expect([service.getNumberOfHLStarted(), service.getNumberOfHLEnded()]).toEqual([2, 1]);
  });

  // The end is 602 when the two seconds after the kill have passed, and otherwise the moment at
  // which the match ended: 600 + 0.5.
  test.for<[string, number, number[]]>([
    ['eight seconds', 8000, [585, 602]],
    ['a moment', 500, [585, 600.5]],
  ])(
    'a fight %s before the end of the match is saved before the capture stops',
    async ([, pause, stretch]) => {
      const { tell, clock, bus, client, capture, service, expectClips } = await capturingBed();
      const written = Promise.withResolvers<void>();
      const record = capture.recordVideo.getMockImplementation()!;
      // Holds the first recording open until `written` resolves, then lets the usual mock finish
      // it.
      capture.recordVideo.mockImplementationOnce(async (...clip) =>
        written.promise.then(() => record(...clip)),
      );
      tell(600, kill(ME), multikill(ME, 4));
      await clock.advance(pause);
      // The client has already left the match when the clip is saved, yet the clip must be filed
      // under 123.
      client.matchId = null;
      const ending = service.endCapturing();
      await expect.poll(() => capture.recordVideo).toHaveBeenCalledOnce();
      // A changed setting normally restarts the capture. Here that would stop it while the last
      // clip is still being written.
      bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_VIDEO_FPS, 60);
      expect(capture.isCaptured).toBe(true);
      written.resolve();
      await ending;
      expect(capture.isCaptured).toBe(false);
      await expectClips(123, [stretch]);
    },
  );

  test('a last clip that does not come holds up the end of the match for ten seconds', async () => {
    const { tell, clock, capture, service } = await capturingBed();
    // A promise that does not settle; only the time limit can end the wait.
    capture.recordVideo.mockReturnValueOnce(new Promise(() => {}));
    tell(600, kill(ME));
    const ending = service.endCapturing();
    await expect.poll(() => capture.recordVideo).toHaveBeenCalledOnce();
    await clock.advance(10_000);
    await ending;
    expect(capture.isCaptured).toBe(false);
  });

  // With no pause the old fight's wait could still run into the new match; with ten seconds it
  // would have run out before the first new kill.
  test.for([0, 10_000])(
    'a fight left waiting is no part of the next match, whose first comes after %i ms',
    async (pause) => {
      const { tell, events, clock, client, expectClips, service } = await capturingBed();
      tell(1790, kill(ME));
      client.matchId = 124;
      // The new kill gets ID 0 like the old one, so it is pooled only if the reset also forgets
      // the last ID.
      events.length = 0;
      await service.resetGameHighlightsStore();
      await clock.advance(pause);
      tell(100, kill(ME));
      await clock.advance(10_000);
      await expectClips(124, [[85, 102]]);
      expect(service.getNumberOfHLStarted()).toBe(1);
    },
  );
});

describe('the capture', () => {
  test("follows the user's settings", async () => {
    const { bus, capture, client, clock } = await capturingBed();
    const send: typeof bus.dispatchEvent = (...message) => bus.dispatchEvent(...message);
    expect(capture.startCapture.mock.calls).toEqual([[GAMES, 1920, 1080, 24, 1, 0]]);
    send(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_VIDEO_RESOLUTION, '720p');
    send(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_VIDEO_FPS, 60);
    send(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_AUDIO_SETTINGS, 2);
    await clock.advance(0);
    // Three messages give one start. Each restart replaces the attempt before it, and a replaced
    // attempt gives up after its wait for the watermark.
    expect(capture.startCapture.mock.calls.slice(1)).toEqual([[GAMES, 1280, 720, 60, -1, 0]]);
    expect(capture.setLogo).toHaveBeenLastCalledWith(new TextEncoder().encode('-720p.png'), 30, 30);

    // The rows build on each other: switching off stops the running capture, and the last row
    // starts it again from the state the others left.
    for (const [flowPhase, queueId, isEnabled, isCaptured] of [
      ['InProgress', QueueId.LOL_ARENA, false, false],
      ['Lobby', QueueId.LOL_ARENA, true, false],
      ['InProgress', QueueId.TFT_RANKED, true, false],
      ['InProgress', QueueId.LOL_ARENA, true, true],
    ] as const) {
      Object.assign(client, { flowPhase, queueInfo: { id: queueId } });
      send(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_ENABLED, isEnabled);
      // Moves no time, but lets the pending promises run.
      await clock.advance(0);
      expect(capture.isCaptured).toBe(isCaptured);
    }
  });

  test.for([true, false])(
    'waits for settings that could not be read at the start, which allow it: %s',
    async (isEnabled) => {
      serveWatermarks();
      const { service, capture, releaseSettings, bus, clock } = await highlightsBed({
        [LolSettingsKey.LOL_HIGHLIGHTS_IS_ENABLED]: isEnabled,
        [LolSettingsKey.LOL_HIGHLIGHTS_VIDEO_FPS]: 60,
      });
      await service.start();
      await service.startCapturing();
      // Unread settings count as no permission, so the request is dropped. Releasing them starts
      // the capture without a second call, at the stored 60 fps.
      expect(capture.startCapture).not.toHaveBeenCalled();
      await releaseSettings();
      expect(capture.startCapture.mock.calls).toEqual(isEnabled ? [[GAMES, 1920, 1080, 60, 1, 0]] : []);

      bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_HIGHLIGHTS_ENABLED, false);
      bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
      await clock.advance(0);
      expect(capture.isCaptured).toBe(false);
    },
  );

  test.for([true, false])('waits for a slow watermark; stopped meanwhile: %s', async (isStopped) => {
    // Fails the first request alone; the retry comes a second later, which is what the clock is
    // moved by.
    serveWatermarks().mockResolvedValueOnce(new Response('', { status: 503 }));
    const { service, clock, capture } = await highlightsBed();
    void service.start();
    const starting = service.startCapturing();
    if (isStopped) service.stopCapturing();
    await clock.advance(1000);
    await starting;
    expect(capture.isCaptured).toBe(!isStopped);
  });

  test('is tried again after one without a watermark, and after a refusal', async () => {
    const fetch = serveWatermarks().mockRejectedValue(new Error('offline'));
    const { service, clock, capture } = await highlightsBed();
    // The clock has to move while the load runs, since the load waits on it between tries.
    await Promise.all([service.start(), clock.advance(10_000)]);
    await Promise.all([service.startCapturing(), clock.advance(10_000)]);
    // Six tries for each of two pictures, in two loads: one by `start`, one by the capture that
    // found no picture.
    expect([fetch.mock.calls.length, capture.isCaptured]).toEqual([24, false]);

    serveWatermarks();
    // A refusal must clear the attempt, or the second call would return at once as if a capture
    // were running.
    capture.startCapture.mockResolvedValueOnce(false);
    await service.startCapturing();
    await service.startCapturing();
    expect(capture.isCaptured).toBe(true);
  });
});
