import type { GeneralMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { WelcomePopupWidget } from './welcome-popup-widget';

// A page also starts in the middle of a match: after a crash, a reconnect or a late start of the app.
test.each([
  [0, true],
  [872, false],
])('a page that starts at second %i greets the player: %s', async (gameTime, isShown) => {
  const snapshot = { gameTime, welcomePopupEnabled: true, generalMatchData: {} as GeneralMatchData };
  await renderInOverlay(<WelcomePopupWidget />, { snapshot });
  expect(screen.queryByRole('heading', { level: 1 }) !== null).toBe(isShown);
});
