import { OWN_PLAYER, PLAYERS } from '@corvantile/stand-ins/tft/data-set/players';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { OVERLAY_STORY } from './harness/overlay-player';
import { signIn } from './harness/sign-in';
import { TftOverlay } from './harness/tft-overlay';

const [CTRL, X] = [17, 88];
const CARD = '[role=article]';

test('the player scouts the lobby and opens a profile; closed, the panel leaves the game its clicks', async () => {
  const story = await beginStory(OVERLAY_STORY);
  await story.start();
  await signIn(story);
  const tft = await TftOverlay.beginMatch(story);
  const { scouting } = tft;
  await tft.clickMenu('Live companion');
  await expect.poll(() => scouting.textsOf(`${CARD} header`)).toEqual(Array(8).fill('--'));
  await tft.shoot('lobby-waiting');

  await tft.advanceTo('lobby');
  // The player's own card bears a fixed title in place of the game name; the order is that of
  // `PLAYERS`.
  const names = PLAYERS.map((player) => (player === OWN_PLAYER ? 'My Profile' : player.gameName));
  await expect
    .poll(() => scouting.textsOf(`${CARD} header`))
    .toEqual(names.map((name) => expect.stringContaining(name)));
  await tft.shootAllViews('lobby', async (view) => {
    // The width of 400 is checked in this view alone; the others pass without hovering.
    if (view !== '1080p') return;
    await expect.poll(async () => (await scouting.boxOf(CARD))?.width).toBe(400);
    await scouting.hover(`${CARD} span`, 'Hot streak');
    await scouting.untilShown('[role=tooltip]', 'reached the top four 4 times in a row');
  });

  const rival = PLAYERS[1]!;
  expect(await scouting.click(CARD, rival.gameName)).toMatchObject({ reachedGame: false });
  await expect.poll(() => scouting.textsOf('article')).toEqual(rival.places.map((place) => `${place} place`));
  const portrait = await scouting.hover('article [role=img]:has(img)');
  await scouting.untilShown('[role=tooltip]');
  await tft.shoot('profile');

  await story.standIns.games.pressKeys(CTRL, X);
  await scouting.untilGone('article');
  // The mouse still rests where the portrait was, so it is moved one pixel aside before the click
  // there.
  await scouting.moveMouse({ x: portrait.x + 1, y: portrait.y });
  expect(await story.standIns.games.click(portrait)).toMatchObject({ reachedGame: true });
});
