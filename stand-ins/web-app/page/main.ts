/*
 * Starts the page: it shows the current path, subscribes to the desktop's events, then settles the
 * initial path, the cards and the tour bar side by side. Navigation from the desktop rewrites the
 * address through the history, without a page load, and opens the LoL page if the path asks for
 * it. The body is marked ready once the cards and the LoL page have finished.
 */
import { GameUrl } from '@corvantile/corv-shared/common/types/game-url';
import { openGameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { ngfBridgeOf } from '@corvantile/corv-shared/desktop/bridge/ngf-bridge';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { TFT_IPC_MESSAGE } from '@corvantile/game-tft/events';
import { bridge, globals } from './bridge';
import { showLiveCompanion } from './live-companion/live-companion';
import { Card, type Panel } from './panel';
import { showPostGame } from './post-game/post-game';
import { showTourBar } from './tour-bar';

/**
 * Holds the promise rather than a flag, so that calls made while the page is still opening wait
 * for the same opening.
 */
let lolPage: Promise<void> | undefined;

function showPath(): void {
  document.querySelector('#path')?.replaceChildren(location.pathname + location.search);
}

/** Once LoL's pages are open, they stay above the cards. */
async function showLolPage(): Promise<void> {
  // For a path such as `/a/b` the split gives '', 'a' and 'b', so index 1 is the first segment.
  if (location.pathname.split('/')[1] === GameUrl.LOL)
    await (lolPage ??= showLiveCompanion().then(showPostGame));
}

function navigate(path: string): void {
  history.pushState(null, '', path);
  showPath();
  void showLolPage();
}

function followTheDesktop(): void {
  bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.ON_NAVIGATE, navigate);
  if (globals.__WINDOW_TYPE__ === 'LC')
    bridge.eventBus.addRemoteEventListener(TFT_IPC_MESSAGE.TFT_LIVE_COMPANION_NAVIGATE, navigate);
  bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.WINDOW_RELOAD, (path) =>
    path ? location.assign(path) : location.reload(),
  );
}

/** A game of the manifest list may have chosen a page before this one could hear of it. */
async function openInitialPath(): Promise<void> {
  // Windows of another type get false here and leave without asking for the manifest.
  const manifest = globals.__WINDOW_TYPE__ === 'MAIN' && (await bridge.getNgfManifest());
  if (!manifest) return;
  const gameBridge = openGameBridge(bridge, ngfBridgeOf(manifest.game));
  const { initialPath } = await gameBridge.windowInitialize(manifest.game, 'MAIN');
  // Replaces the current history entry, so going back does not lead to the path the window was
  // loaded with.
  if (initialPath) history.replaceState(null, '', initialPath);
  showPath();
}

async function showPanels(): Promise<void> {
  const panels = Object.values(import.meta.glob<Panel>('./panels/*.ts', { eager: true, import: 'panel' }));
  const filling = panels
    .sort((a, b) => a.order - b.order)
    .map((panel) => {
      const card = new Card(panel.title);
      document.querySelector('main')?.append(card.root);
      // `attempt` catches what `fill` throws, so a failing card shows its own failure and does not
      // keep the others from becoming ready.
      return card.attempt(() => panel.fill(card));
    });
  await Promise.all([...filling, showLolPage()]);
  document.body.dataset.ready = 'true';
}

showPath();
// Runs before anything is awaited, so the listeners are in place when the first question goes to
// the desktop.
followTheDesktop();
await Promise.all([openInitialPath(), showPanels(), showTourBar()]);
