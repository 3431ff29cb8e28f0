/*
 * Draws a view against mocked bridges, so that tests can play the main process. Settings, snapshot
 * and answers are put in place first, then the default state and the settings are loaded, and only
 * then is the view rendered. The test gets back the drawn result with a way to send events and to
 * look up the mock behind a bridge operation.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import type { LolOverlayBridge, LolOverlaySnapshot } from '@corvantile/game-lol/overlay/overlay-bridge';
import { OverlayWindowNameElectron, WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { desktopPage } from '@corvantile/kit/kit.fixture';
import { beat } from '@corvantile/kit/store/beat';
import { settingsStore } from '@corvantile/kit/store/settings';
import { act, render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { type Mock, vi } from 'vitest';
import { loadLolOverlayDefaultState } from './state/bridge';

type Operation = keyof LolOverlayBridge;

// A page opens its bridge once, so all tests of a file share these.
const eventBus = new BaseEventBus();
const operations = new Map<string, Mock>();
/**
 * Makes a mock at the first use of a name and returns the same one until the map is cleared.
 */
const operation = (name: string) =>
  operations.get(name) ??
  operations
    .set(
      name,
      vi.fn(async () => undefined),
    )
    .get(name)!;
const gameBridge = new Proxy(
  {},
  { get: (_, name: string) => (name === 'eventBus' ? eventBus : operation(name)) },
);

interface Setup {
  snapshot?: Partial<LolOverlaySnapshot>;
  settings?: Record<string, unknown>;
  /** What the bridge's getters answer. All others answer nothing, which leaves the snapshot's values. */
  answers?: Partial<Record<Operation, unknown>>;
  /**
   * Null stands for a page without a key; only an omitted key gets the main window's.
   */
  windowKey?: string | null;
}

/** Draws a view in the overlay's page, over a game of 1920 × 1080 with every widget switched on. */
export async function renderInOverlay(view: ReactNode, setup: Setup = {}) {
  const { snapshot, settings, answers, windowKey = OverlayWindowNameElectron.OVERLAY_MAIN_ELECTRON } = setup;
  const { bridge, tracked, storeSetting } = desktopPage(settings);
  Object.assign(bridge, {
    eventBus,
    getGameBridge: () => gameBridge,
    getOverlayWindowClientResolution: async () => ({ logicalWidth: 1920, logicalHeight: 1080 }),
  });
  vi.stubGlobal('__WINDOW_KEY__', windowKey);
  const widgetEnabledState = Object.fromEntries(Object.values(WidgetName).map((name) => [name, true]));
  // The test's snapshot comes last and so overrides these values.
  const overlayService = { widgetEnabledState, gameTime: 0, ...snapshot };
  // The proxy looks mocks up by name at each access, so an emptied map drops the calls and answers
  // of earlier tests although the bridge object stays.
  operations.clear();
  for (const [name, answer] of Object.entries({
    getDefaultSerializableState: { overlayService },
    ...answers,
  }))
    operation(name).mockResolvedValue(answer);

  /** An event of the main process. */
  const send = <Key extends EventKey>(type: Key, ...args: Key['__args']) =>
    act(async () => {
      eventBus.dispatchEvent(type, ...args);
      beat();
    });
  // Must come before the drawing, as the overlay's stores read their first values from the loaded
  // state.
  await loadLolOverlayDefaultState();
  await settingsStore.init();
  await send(CommonEventBusKeys.RESET_APP_SETTINGS);
  const drawn = await act(async () => render(view));
  return { ...drawn, send, tracked, storeSetting, operation: (name: Operation) => operation(name) };
}
