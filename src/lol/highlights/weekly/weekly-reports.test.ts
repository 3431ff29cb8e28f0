/*
 * Runs the controller together with the real WeeklyReportMaker and a highlights store, on a clock
 * that the tests move by hand. weeklyBed stores the clips and puts simple stubs in place of
 * windows, sign-in, status and running games, whose answers a test can change midway. The tests
 * then start the controller, trigger checks through focus, page, clock or a direct call, and look
 * at the reports that arrive on the bus.
 */
import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { LiveCompanionOverallStatus as Status } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { DAY, MINUTE, WEEK } from '@corvantile/corv-shared/common/consts/time';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { Emitter } from '@corvantile/framework/emitter';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { expect, test, vi } from 'vitest';
import { highlightsBed } from '../highlights.fixture';
import { WeeklyReportMaker } from './report-maker';
import { LolWeeklyHighlightsReportsControllerImpl } from './weekly-reports-controller';

/** The app's second start, with this many good clips of the last week. */
async function weeklyBed(goodClips = 9) {
  const bed = await highlightsBed();
  const { settings, bus, db, manager, clock, own, heard, storeClip } = bed;
  // One launch is stored and run adds the second, which reaches the limit of 2, so the first
  // report is due at once.
  settings.set(LolSettingsKey.LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_COUNT, 1);
  // Each clip's score also gives its name and index, so the scores differ and the ranking has no
  // ties. A test that adds clips later passes a higher start to keep them apart from the first
  // ones.
  const addClips = async (count: number, first = 1) => {
    for (let score = first; score < first + count; score++)
      await storeClip(`clip-${score}`, { index: score, score, dateAt: clock.now() });
  };
  await addClips(goodClips);
  // Neither of these two may count: one is a millisecond older than a week, the other has no
  // positive score. With its score of 99 the old one would lead any report it got into.
  await storeClip('too-old', { index: 100, score: 99, dateAt: clock.now() - WEEK - 1 });
  await storeClip('bad', { index: 101, score: 0, dateAt: clock.now() });
  const appState = { isAppFocused: false };
  const windows = {
    getActiveWindow: () => 'main',
    bringToFrontUnasked: vi.fn(),
    changeActiveWindowByGame: vi.fn(),
  };
  const auth = { isAuthorized: vi.fn(async () => true) };
  // A null status does not hold a report back, so by default nothing is in the way.
  const status = { getStatus: vi.fn(async (): Promise<Status | null> => null) };
  // Without a return value no match is running; tests return an object to simulate one.
  const games = { getGameRunningInfo: vi.fn() };
  const pages = new Emitter<Record<string, []>>();
  const maker = new WeeklyReportMaker(db, manager, clock);
  const controller = own(
    new LolWeeklyHighlightsReportsControllerImpl(
      settings,
      appState,
      windows,
      auth,
      bus,
      { onPageSubscribed: (type, listener) => pages.on<string>(type, listener) },
      maker,
      status,
      games,
      clock,
    ),
  );
  const sent = heard(LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_READY);
  /** How many reports one more check sends. */
  const check = async () => {
    // Gives work that is already due its turn, so that its reports are cleared below and not
    // counted.
    await clock.advance(0);
    // Emptied in place, because the listener and the tests share this array. A test that needs an
    // earlier report must keep it before calling check.
    sent.length = 0;
    await controller.checkWeeklyReport();
    return sent.length;
  };
  const openPage = () => pages.emit(LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_READY);
  return { ...bed, openPage, addClips, appState, windows, auth, status, games, controller, sent, check };
}

test('two checks at once build one report, of the best five', async () => {
  const { controller, bus, sent, bridge } = await weeklyBed();
  controller.run();
  // This check starts while the one from the start is still under way.
  bus.dispatchEvent(CommonEventBusKeys.APP_FOCUSED);
  await expect.poll(() => sent.length).toBe(2);
  expect(sent[0]?.highlights.map(({ score }) => score)).toEqual([9, 8, 7, 6, 5]);
  // Two messages went out, but the store lists a single report, so both checks delivered the same
  // one.
  expect((await bridge.getAllWeeklyHighlightsReportsData(null, 9)).list).toEqual([sent[1]]);

  expect(await bridge.resetHighlightsWeeklyReports()).toBe('done');
  // The nine clips are still there. The reset also takes away what made the report due, which is
  // why the reset case further down sets the launch count again.
  await controller.checkWeeklyReport();
  expect(sent).toHaveLength(2);
  expect((await bridge.getAllWeeklyHighlightsReportsData(null, 9)).list).toEqual([]);
});

test('a report that is due at the start is sent again to the page that comes later', async () => {
  const { controller, sent, openPage } = await weeklyBed();
  controller.run();
  await expect.poll(() => sent.length).toBe(1);
  openPage();
  await expect.poll(() => sent.length).toBe(2);
  // Equal in all fields: the page gets the existing report, not a newly built one.
  expect(sent[1]).toEqual(sent[0]);
});

// Each case gives the end of the title, the way the first report is lost, and the scores expected
// in the next report.
test.for<[string, (bed: Awaited<ReturnType<typeof weeklyBed>>) => unknown, number[]]>([
  [
    'one of its clips',
    async ({ files, userData }) => {
      // This file belongs to the clip with score 9, which was in the first report; hence 9 is
      // missing from the expected scores.
      rmSync(join(userData, 'highlights/123/highlight_10.mp4'));
      await files.synchronize();
    },
    [10, 8, 7, 6, 5],
  ],
  [
    'a reset',
    async ({ bridge, settings }) => {
      await bridge.resetHighlightsWeeklyReports();
      settings.set(LolSettingsKey.LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_COUNT, 2);
    },
    [10, 9, 8, 7, 6],
  ],
])('a report that went with %s does not come again', async ([, remove, scores]) => {
  const bed = await weeklyBed();
  bed.controller.run();
  await expect.poll(() => bed.sent.length).toBe(1);
  const [first] = bed.sent;
  // The clip with score 10 arrives after the first report, so its presence in the next one proves
  // that the report was built anew.
  await bed.addClips(1, 10);
  await remove(bed);
  expect(await bed.check()).toBe(1);
  expect(bed.sent[0]?.id).not.toBe(first?.id);
  expect(bed.sent[0]?.highlights.map(({ score }) => score)).toEqual(scores);
});

test('with too few good clips the store is read again only when it has a new one', async () => {
  const { controller, db, check, addClips } = await weeklyBed(8);
  const read = vi.spyOn(db, 'getAllHighlightEntries');
  controller.run();
  // Eight clips are one short of the minimum of nine. The check at the start and the two made here
  // lead to one read in total; the elements are evaluated in order, so the count is taken last.
  expect([await check(), await check(), read.mock.calls.length]).toEqual([0, 0, 1]);
  await addClips(1, 20);
  expect(await check()).toBe(1);
});

test('none comes during a match, also when the status tells of something else', async () => {
  const { controller, status, games, check } = await weeklyBed();
  // This status is not among those that block a report, so only the running game can hold it back.
  status.getStatus.mockResolvedValue(Status.NO_ACCESS_TO_WRITE_FILES);
  games.getGameRunningInfo.mockReturnValue({});
  controller.run();
  expect(await check()).toBe(0);
  games.getGameRunningInfo.mockReset();
  expect(await check()).toBeGreaterThan(0);
});

test('a confirmation that comes during a match counts, and leaves the window where it is', async () => {
  const { controller, bus, games, windows, sent, check } = await weeklyBed();
  controller.run();
  await expect.poll(() => sent.length).toBe(1);
  games.getGameRunningInfo.mockReturnValue({});
  bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_SHOWN, { isShown: true });
  expect(windows.bringToFrontUnasked).not.toHaveBeenCalled();
  games.getGameRunningInfo.mockReset();
  // The confirmation has set the flag for the first report, and a later one would need the focus,
  // which the app does not have here.
  expect(await check()).toBe(0);
});

test('none comes on the first day, signed out or around a match, and a failed check is followed by the next', async () => {
  const { controller, settings, auth, status, clock, sent, check } = await weeklyBed();
  // With 0 stored, run counts to 1, below the limit, so only the one-day timeout can make the
  // report due.
  settings.set(LolSettingsKey.LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_COUNT, 0);
  auth.isAuthorized.mockRejectedValueOnce(new Error('no store'));
  controller.run();
  await clock.advance(DAY - MINUTE);
  // The 49 calls are the failed check at the start, 47 half-hourly ones within 23 hours and 59
  // minutes, and the direct one. The failure did not stop the schedule.
  expect([await check(), auth.isAuthorized.mock.calls.length]).toEqual([0, 49]);
  // The last minute completes the day, whose bound is inclusive, and brings the 48th scheduled
  // check.
  await clock.advance(MINUTE);
  await expect.poll(() => sent.length).toBe(1);

  auth.isAuthorized.mockResolvedValueOnce(false);
  status.getStatus.mockResolvedValueOnce(Status.GAME_LIVE);
  // The first check stops at the sign-in and never asks for the status, so GAME_LIVE is left for
  // the second. The third meets the default answers.
  expect([await check(), await check(), await check()]).toEqual([0, 0, 1]);
});

test('the first confirmation brings the window forward; the next report needs a week and the focus', async () => {
  const { controller, bus, windows, appState, clock, sent, check, addClips } = await weeklyBed();
  const confirm = (isShown: boolean) =>
    bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_HIGHLIGHTS_NEW_WEEKLY_REPORT_SHOWN, { isShown });
  controller.run();
  await expect.poll(() => sent.length).toBe(1);
  confirm(false);
  expect(await check()).toBe(1);
  confirm(true);
  appState.isAppFocused = true;
  await clock.advance(WEEK);
  await addClips(9, 30);
  // Exactly one week after the confirmation is not yet enough, even with the focus and nine new
  // clips.
  expect(await check()).toBe(0);

  await clock.advance(1);
  appState.isAppFocused = false;
  expect(await check()).toBe(0);
  appState.isAppFocused = true;
  // The new clips have scores 30 to 38, so the best of them leads.
  expect([await check(), sent[0]?.highlights[0]?.score]).toEqual([1, 38]);
  confirm(true);
  // One call each after two confirmations: the second leaves the window alone.
  expect([windows.bringToFrontUnasked.mock.calls, windows.changeActiveWindowByGame.mock.calls]).toEqual([
    [['main']],
    [['lol']],
  ]);
});
