import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { LOBBIES } from '@corvantile/stand-ins/tft/data-set/players';
import { AUGMENT_OFFERS, standingIn } from '@corvantile/stand-ins/tft/match/plot';
import { expect, test } from 'vitest';
import { eveningBed } from './evening.fixture';

const namesOf = (lobby: number) => LOBBIES[lobby]!.map(({ gameName }) => gameName);
const picksUntil = (offer: number) => AUGMENT_OFFERS.slice(0, offer).map(({ slugs }) => slugs[0]);

test('each match has its own opponents', async () => {
  const { play, startApp, scouted } = eveningBed();
  await startApp();
  for (const lobby of [0, 1, 2]) {
    await play('menu', 'search', 'loading', 'lobby', '2-1', 'end-of-game', 'back-in-menu');
    expect(scouted.at(-1)).toEqual(namesOf(lobby));
    for (const names of scouted.splice(0)) expect(namesOf(lobby)).toEqual(expect.arrayContaining(names));
  }
});

test('signed out, no augments of the last match count in the next, and signing in brings the opponents', async () => {
  const { play, startApp, auth, scouted, heard, bus, clock } = eveningBed();
  const shop = heard(TftEventBusKeys.TFT_SHOP_VISIBLE_CHANGED);
  const { liveData } = await startApp();
  const picked = () => liveData.getPickedAugments()?.map(({ slug }) => slug) ?? [];
  await play('menu', 'loading', '4-1', 'end-of-game', 'back-in-menu');
  expect([scouted.length, picked()]).toEqual([2, picksUntil(3)]);
  auth.isAuthorized.mockResolvedValue(false);
  scouted.length = shop.length = 0;
  await play('menu', 'loading', 'lobby');
  expect([scouted, picked(), liveData.getAugmentsSelectionRoundNumber()]).toEqual([[], [], 0]);

  auth.isAuthorized.mockResolvedValue(true);
  bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: '' });
  await clock.advance(0);
  expect(scouted).toEqual([namesOf(1)]);
  await play('2-1');
  expect(shop).toEqual([false]);
});

test('an app that starts in the middle of a match finds its opponents, pieces and augments', async () => {
  const { play, startApp, scouted } = eveningBed();
  await play('menu', 'loading', '4-1', 'end-of-game', 'back-in-menu', 'menu', 'loading', '3-5');
  const { liveData } = await startApp();
  const { board, bench } = standingIn('3-5');
  expect(scouted).toEqual([namesOf(1)]);
  expect(liveData.getOwnedChampionSlugs().toSorted()).toEqual(
    [...board, ...bench].map(([slug]) => slug).toSorted(),
  );
  expect(liveData.getPickedAugments()?.map(({ slug }) => slug)).toEqual(picksUntil(2));
});
