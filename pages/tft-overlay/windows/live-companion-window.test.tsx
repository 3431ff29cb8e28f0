/*
 * Draws the scouting panel's window against scripted service answers, sends it overlay events, and
 * checks the text, the service calls and the tracked reports that follow. `drawWindow` sets up a
 * shown panel and a lobby of three. A test replaces single answers through its argument, or later
 * through `operation(...)`. A later answer is set before the event is sent, because the event is
 * what makes the page look again.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftItemShopItem } from '@corvantile/game-tft/live-data/records';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { type Answers, renderInOverlay } from '../overlay-page.fixture';
import { TftLiveCompanionWindow } from './live-companion-window';

const player = (gameName: string, tier?: string, division?: string) => ({
  region: 'EUW',
  info: { gameName, tagLine: 'EU', profileIcon: 7, region: 'EUW' },
  rank: { tier, division },
});

/**
 * A test's answers are spread last and replace a default whole, without merging: `{}` as pre-game
 * data leaves neither competitors nor a current summoner.
 */
const drawWindow = (answers?: Answers) =>
  renderInOverlay(<TftLiveCompanionWindow />, {
    'settingsService.getWidgetsVisibilitySettings': { isLiveCompanionShown: true },
    'preGameDataService.getPreGameData': {
      competitors: [
        player('100% Newt', 'GOLD', 'IV'),
        player('Ada', 'MASTER', 'I'),
        player('Me', 'UNRANKED'),
      ],
      currentSummoner: { riotId: 'Me#EU', region: 'EUW' },
    },
    'competitorsMatchHistoryService.getMatchHistoryData': new Map(),
    ...answers,
  });

/**
 * A card's header also holds the words of its profile link. They are cut out, so that only name
 * and rank are compared.
 */
const headers = () =>
  screen
    .getAllByRole('article')
    .map((card) => card.querySelector('header')?.textContent?.replace('Open Profile', ''));

test('each card has a name and a short rank, also a name with a stray per cent sign', async () => {
  await drawWindow();
  expect(headers()).toEqual(['100% NewtG4', 'AdaM', 'My Profile']);
});

test('eight empty cards wait for the profiles, and their failure is reported', async () => {
  const { send, tracked } = await drawWindow({ 'preGameDataService.getPreGameData': {} });
  await send(Event.TFT_PRE_GAME_DATA_ERROR, 'API_ERROR');
  expect(headers()).toEqual(Array(8).fill('--'));
  // Only the last report is compared, so earlier ones do not matter here.
  expect(tracked.at(-1)).toEqual([
    'TFT live companion error loading',
    { 'Is Overlay': 'Overlay', Error: 'API_ERROR' },
  ]);
});

// The match history is an empty map throughout. The text may follow from that only while both
// other sources are there, so the test adds the set's content first and then takes the profiles
// away.
test("says that players have not played the set only when it knows the set's content and their profiles", async () => {
  const { send, operation, container } = await drawWindow();
  const isJudging = () => /have not played/.test(container.textContent);
  const setContent = { connectedSynergiesDict: {}, connectedChampionsDict: {} };
  expect(isJudging()).toBe(false);
  operation('staticDataService.getStaticData').mockResolvedValue(setContent);
  await send(Event.TFT_STATIC_DATA_CHANGED);
  expect(isJudging()).toBe(true);
  operation('preGameDataService.getPreGameData').mockResolvedValue({});
  await send(Event.TFT_PRE_GAME_DATA_CHANGED, null);
  expect(isJudging()).toBe(false);
});

test('a profile asks for its history and waits for it; closed and opened, the panel shows the lobby', async () => {
  const { send, operation, container } = await drawWindow();
  // Sets both answers before the one event that makes the page read them. The map's keys are the
  // positions of the histories, from 0; with no histories it is empty.
  const answer = async (isLoading: boolean, ...histories: object[]) => {
    operation('competitorsMatchHistoryService.getIsLoading').mockResolvedValue(isLoading);
    operation('competitorsMatchHistoryService.getMatchHistoryData').mockResolvedValue(
      new Map(histories.entries()),
    );
    await send(Event.TFT_MATCH_HISTORY_DATA_CHANGED);
    return container.textContent;
  };
  fireEvent.click(screen.getByText('Ada'));
  // The request is made of the card's data: `Ada` and `EU` join to `Ada#EU`.
  expect(operation('competitorsMatchHistoryService.fetchData').mock.calls).toEqual([
    [{ riotId: 'Ada#EU', region: 'EUW' }],
  ]);
  expect(await answer(true)).not.toMatch(/last games/i);
  // The lookahead demands that no advice to try another player follows the heading. That advice
  // belongs to the next case, a history that came without matches.
  expect(await answer(false)).toMatch(/last games(?!.*another player)/i);
  expect(await answer(false, { riotId: 'Ada#EU' })).toContain('Check out another player with more data');
  expect(await answer(false, { riotId: 'Ada#EU', matchHistoryData: [{ id: 'm', placement: 3 }] })).toContain(
    'Last Games3 place',
  );

  // Closing makes the window return null, which unmounts the scouting widget and drops the chosen
  // profile with it.
  for (const isLiveCompanionShown of [false, true])
    await send(Event.TFT_VISIBILITY_SETTINGS_CHANGED, { isLiveCompanionShown } as never);
  expect(container.textContent).toContain('Lobby Scouter');
});

test('the panel is no larger than fits, and absent in another set', async () => {
  const { container, send } = await drawWindow({ 'overlayService.getWidgetMaxScale': 0.8 });
  const { transform, top } = (container.firstElementChild as HTMLElement).style;
  // The limit of 0.8 wins over the user's scale, and the top offset shrinks with it: 16 × 0.8 =
  // 12.8.
  expect([transform, top]).toEqual(['scale(0.8)', '12.8px']);
  await send(Event.TFT_GAME_SET_CHANGED, 'set15');
  expect(container.textContent).toBe('');
});

test('the panel closes when the game offers items, whose pictures it would cover', async () => {
  const { send, writes } = await drawWindow();
  await send(Event.TFT_SHOP_VISIBLE_CHANGED, false);
  expect(writes()).toEqual([]);
  // One empty object is enough, since the window looks only at the length of the offer.
  await send(Event.TFT_ITEM_SHOP_ITEMS_CHANGED, [{}] as TftItemShopItem[]);
  expect(writes()).toEqual([['setIsLiveCompanionShown', false]]);
});

test('a profile icon that fails comes from the mirror, and else is the default one', async () => {
  // In the simulated document every image counts as broken from the start.
  using _loading = vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(false);
  await drawWindow();
  // Looked up anew for each step, so the test also holds if an error replaces the element and not
  // just its address.
  const image = () => screen.getByRole('img', { name: 'Ada#EU' }).querySelector('img')!;
  fireEvent.error(image());
  expect(image().src).toMatch(/profile-icons\/7\.jpg$/);
  fireEvent.error(image());
  expect(image().src).toMatch(/summoner-icons\/29\.png/);
  // Two more failures must end at a picture inside the page itself, which needs no request.
  fireEvent.error(image());
  fireEvent.error(image());
  expect(image().src).toMatch(/^data:/);
});
