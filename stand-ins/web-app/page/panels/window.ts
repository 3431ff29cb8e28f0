/*
 * Fills a panel with the display and maximised state of this window, and with buttons that pass
 * window commands to the bridge. The bus reports changes in any window, so each handler first
 * compares the event's token or key with this page's own global.
 */
import {
  THEME_STORAGE_KEY,
  DARK_THEME_ID,
  LIGHT_THEME_ID,
} from '@corvantile/corv-shared/common/consts/theme';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { DisplayInfo } from '@corvantile/corv-shared/desktop/types/display';
import { bridge, globals } from '../bridge';
import type { Card, Panel } from '../panel';

const windowKey = globals.__WINDOW_KEY__ ?? '';

/**
 * A null display passes through as null. A scale of 1.5 reads as 150 %.
 */
const describe = (display: DisplayInfo | null) =>
  display && `${display.width} × ${display.height} at ${display.scale * 100} %`;

async function addState(card: Card): Promise<void> {
  const showDisplay = card.fact('display', 'Display');
  const showMaximized = card.fact('maximized', 'Maximised');
  // Both listeners stand before the first values are asked for, so a change during that wait is
  // heard.
  bridge.eventBus.addRemoteEventListener(
    CommonEventBusKeys.WINDOW_DISPLAY_CHANGED,
    ({ windowToken, display }) => {
      if (windowToken === globals.__WINDOW_TOKEN__) showDisplay(describe(display));
    },
  );
  bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.WINDOW_MAXIMIZED_CHANGED, (change) => {
    if (change.windowKey === windowKey) showMaximized(change.isMaximized);
  });
  showDisplay(describe(await bridge.getCurrentDisplay(windowKey)));
  showMaximized(await bridge.getIsWindowMaximized());
}

function switchTheme(): void {
  // Without the light theme's cookie the page counts as dark, so a first click writes the light
  // one. It lasts a year, on every path.
  const isLight = document.cookie.includes(`${THEME_STORAGE_KEY}=${LIGHT_THEME_ID}`);
  document.cookie = `${THEME_STORAGE_KEY}=${isLight ? DARK_THEME_ID : LIGHT_THEME_ID}; path=/; max-age=31536000`;
}

export const panel: Panel = {
  title: 'Window',
  order: 20,
  async fill(card) {
    await addState(card);
    card.button('minimize', 'Minimise', () => bridge.minimizeWindow());
    card.button('maximize', 'Maximise', () => bridge.maximizeWindow());
    card.button('close', 'Close', () => bridge.closeWindow());
    card.button('about', 'About', () => bridge.showAbout());
    card.button('dev-tools', 'Developer tools of all pages', () =>
      bridge.eventBus.dispatchEvent(CommonEventBusKeys.OPEN_DEVTOOLS_ELECTRON),
    );
    card.button('switch-theme', 'Switch theme', switchTheme);
    for (const game of ['lol', 'tft']) {
      card.button(`go-${game}`, `Go to /${game}`, async () => {
        // The app must know of the game first, since the next line unloads this page.
        await bridge.changeActiveWindowByGame(game);
        location.assign(`/${game}`);
      });
    }
  },
};
