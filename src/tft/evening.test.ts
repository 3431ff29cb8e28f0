/*
 * Plays matches against the assembled app and checks what it makes of them: whom it asks profiles
 * for, which pieces and augments it knows, and which phase, match and queue it reports. The app
 * may start before the first match or in the middle of one. The tests on a real PC set
 * `program.isOnRealPc` before the app starts and then repeat their checks while they move the
 * clock, as the state comes from log and launcher. Each test has a bed of its own, so its lobbies
 * count from 0.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { LOBBIES, OWN_PLAYER } from '@corvantile/stand-ins/tft/data-set/players';
import { AUGMENT_OFFERS, standingIn } from '@corvantile/stand-ins/tft/match/plot';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test, vi } from 'vitest';
import { eveningBed } from './evening.fixture';

const namesOf = (lobby: number) => LOBBIES[lobby]!.map(({ gameName }) => gameName);
/**
 * The first slug of an offer stands for the pick, so `picksUntil(2)` is the first slug of each of
 * the first two offers.
 */
const picksUntil = (offer: number) => AUGMENT_OFFERS.slice(0, offer).map(({ slugs }) => slugs[0]);

test('each match has its own opponents', async () => {
  const { play, startApp, scouted } = await eveningBed();
  await startApp();
  // One app lives through all three matches, so players left over from the match before would show
  // up here.
  for (const lobby of [0, 1, 2]) {
    await play('menu', 'search', 'loading', 'lobby', '2-1', 'end-of-game', 'back-in-menu');
    expect(scouted.at(-1)).toEqual(namesOf(lobby));
    // `splice(0)` empties the list for the next lobby while it hands over this one's requests. An
    // earlier request may name just a part of the lobby, but nobody from outside it.
    for (const names of scouted.splice(0)) expect(namesOf(lobby)).toEqual(expect.arrayContaining(names));
  }
});

test('signed out, no augments of the last match count in the next, and signing in brings the opponents', async () => {
  const { play, startApp, auth, scouted, heard, bus, clock } = await eveningBed();
  const shop = heard(TftEventBusKeys.TFT_SHOP_VISIBLE_CHANGED);
  const { liveData } = await startApp();
  const picked = () => liveData.getPickedAugments()?.map(({ slug }) => slug) ?? [];
  await play('menu', 'loading', '4-1', 'end-of-game', 'back-in-menu');
  // The picks outlast the end of their match, so the empty list expected further down shows that
  // the next match clears them, even with nobody signed in.
  expect([scouted.length, picked()]).toEqual([2, picksUntil(3)]);
  auth.isAuthorized.mockResolvedValue(false);
  // Setting the length empties the arrays in place; new ones would not receive what the bed goes
  // on recording.
  scouted.length = shop.length = 0;
  await play('menu', 'loading', 'lobby');
  expect([scouted, picked(), liveData.getAugmentsSelectionRoundNumber()]).toEqual([[], [], 0]);

  auth.isAuthorized.mockResolvedValue(true);
  // No new phase comes with the sign-in. The controllers handle the current state once more, and
  // that starts the companion's work in a match already under way.
  bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: '' });
  await clock.advance(0);
  expect(scouted).toEqual([namesOf(1)]);
  await play('2-1');
  // Counted since the list was emptied: one single change, to hidden, in the whole second match so
  // far.
  expect(shop).toEqual([false]);
});

test('an app that starts in the middle of a match finds its opponents, pieces and augments', async () => {
  const { play, startApp, scouted } = await eveningBed();
  // A full match and part of a second one pass before the app exists. What it finds must belong to
  // the second: lobby 1, and two augments by 3-5 instead of the three of the first match.
  await play('menu', 'loading', '4-1', 'end-of-game', 'back-in-menu', 'menu', 'loading', '3-5');
  const { liveData } = await startApp();
  const { board, bench } = standingIn('3-5');
  expect(scouted).toEqual([namesOf(1)]);
  // Sorted on both sides, since the order of the pieces does not matter here. A piece owned twice
  // must still appear twice.
  expect(liveData.getOwnedChampionSlugs().toSorted()).toEqual(
    [...board, ...bench].map(([slug]) => slug).toSorted(),
  );
  expect(liveData.getPickedAugments()?.map(({ slug }) => slug)).toEqual(picksUntil(2));
  expect(liveData.getAugmentsSelectionRoundNumber()).toBe(2);
});

test('an app that starts while augments are offered finds the offer', async () => {
  const { play, startApp } = await eveningBed();
  await play('menu', 'loading', 'augments');
  const { liveData } = await startApp();
  const offered = Object.values(liveData.getAugments() ?? {}).map((augment) => augment?.slug);
  // Index 1 is the second offer, which goes with round number 2.
  expect([liveData.getAugmentsSelectionRoundNumber(), offered]).toEqual([2, AUGMENT_OFFERS[1]!.slugs]);
  await play('shop');
  // Once the offer is over, the three slots remain and hold null.
  expect(liveData.getAugments()).toEqual({ augment1: null, augment2: null, augment3: null });
});

test.each([true, false])(
  'on a real PC, with a launcher: %s, log and launcher tell of two matches',
  async (hasLauncher) => {
    const { play, startApp, program, log, launcher, root, clock, match, scouted } = await eveningBed();
    program.isOnRealPc = true;
    if (hasLauncher) await launcher.start(root);
    const { clientState, games } = await startApp();
    // Only the launcher tells who plays. Without it the state has no Riot ID, and `undefined` is
    // what `reaches` must find.
    const riotId = hasLauncher ? `${OWN_PLAYER.gameName}#${OWN_PLAYER.tagLine}` : undefined;
    const reaches = (flowPhase: string, matchId: number | null = null) =>
      vi.waitFor(
        async () => {
          // Each try moves the app's clock on by a second, until the state is as expected or the
          // time runs out.
          await clock.advance(1000);
          const { observableSummoner, ...state } = clientState.getState();
          expect([state.flowPhase, state.matchId, observableSummoner?.riotId]).toEqual([
            flowPhase,
            matchId,
            riotId,
          ]);
        },
        { timeout: 20_000 },
      );

    // The second round starts from the first one's `EndOfGame`, and `reaches('Lobby')` expects a
    // null match id, so the old id must be gone by then.
    for (const _ of [1, 2]) {
      await play('menu');
      await reaches('Lobby');
      expect(games.setInMenus).toHaveBeenLastCalledWith(OwGameId.TFT_UNREAL, true);
      await play('search');
      await reaches('Matchmaking');
      await play('ready-check');
      await reaches('ReadyCheck');
      await play('loading');
      const { matchId, queueId } = match.current;
      await reaches('InProgress', matchId);
      expect(games.setInMenus).toHaveBeenLastCalledWith(OwGameId.TFT_UNREAL, false);
      expect(clientState.getState()).toMatchObject({ phase: 'LOADING_SCREEN', queueInfo: { id: queueId } });
      await play('4-1');
      await vi.waitFor(async () => {
        await clock.advance(1000);
        expect(clientState.getState().phase).toBe('LIVE');
      });
      await play('end-of-game');
      await reaches('EndOfGame', matchId);
    }
    expect(clientState.hasMatchReports()).toBe(false);
    expect(await clientState.waitForGameSetInputs(AbortSignal.any([]))).toMatchObject({ gameVersion: null });
    // Nobody's profile but the user's own, for the figures of his rank.
    const own = [OWN_PLAYER.gameName];
    // One request for each match, with the user's name alone. Without a launcher that name is
    // unknown, and nothing is asked at all.
    expect(scouted).toEqual(hasLauncher ? [own, own] : []);

    const seen = loggedText() + JSON.stringify(clientState.getState());
    // The secrets of log and launcher may appear neither in the logged text nor in the state.
    for (const secret of [...log.secrets, ...launcher.secrets]) expect(seen).not.toContain(secret);
  },
);

test('on a real PC, a match whose log names no queue has none, and the next named one counts', async () => {
  const { play, startApp, program, log, clock, match } = await eveningBed();
  program.isOnRealPc = true;
  const { clientState } = await startApp();
  const reaches = (flowPhase: string, id: number | null) =>
    vi.waitFor(async () => {
      await clock.advance(1000);
      const { queueInfo, ...state } = clientState.getState();
      expect([state.flowPhase, queueInfo?.id ?? null]).toEqual([flowPhase, id]);
    });

  // The unnamed match stands between two named ones: it must show no queue, not the first one's,
  // and the third must show its own again.
  for (const isNamed of [true, false, true]) {
    log.isNamingQueues = isNamed;
    await match.begin('revival');
    const queueId = isNamed ? match.current.queueId : null;
    await play('search');
    await reaches('Matchmaking', queueId);
    await play('loading');
    await reaches('InProgress', queueId);
    expect(clientState.getGameSetInputs().queueId).toBe(queueId);
    await play('end-of-game');
    await reaches('EndOfGame', queueId);
  }
});

test('on a real PC, a game that is restarted in mid-match is back in that match and its queue', async () => {
  const { play, startApp, program, clock, match } = await eveningBed();
  program.isOnRealPc = true;
  const { clientState } = await startApp();
  const isInMatch = () =>
    vi.waitFor(async () => {
      await clock.advance(1000);
      const { flowPhase, matchId, queueInfo } = clientState.getState();
      // Read anew on each try, so the check compares with the match as it is at that moment.
      const { current } = match;
      expect([flowPhase, matchId, queueInfo?.id]).toEqual(['InProgress', current.matchId, current.queueId]);
    });

  await match.begin('revival');
  await play('search', 'loading', '2-1');
  await isInMatch();
  for (const _ of [1, 2]) {
    await match.restartGame();
    await clock.advance(0);
    // The id is gone right after the restart. The check that follows therefore proves that the
    // match was found again, and not just kept.
    expect(clientState.getState().matchId).toBeNull();
    await isInMatch();
  }
});
