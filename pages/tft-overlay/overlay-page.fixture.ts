import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import { initDesktopTftOverlayBridgeElectron } from '@corvantile/game-tft/bridge-accessors';
import type { TftOverlayBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import { PLACED_TFT_WIDGETS, TftOverlayWidgetNameElectron } from '@corvantile/game-tft/overlay/widgets';
import { DEFAULT_GAME_SET } from '@corvantile/game-tft/types/game-set';
import { desktopPage } from '@corvantile/kit/kit.fixture';
import { settingsStore } from '@corvantile/kit/store/settings';
import { act, render } from '@testing-library/react';
import { type ComponentType, createElement, type ReactNode, useState } from 'react';
import { type Mock, vi } from 'vitest';
import { TftOverlayTrackers } from './analytics/trackers';

/** Such as `settingsService.setDefaultScale`. */
type Operation = {
  [Service in keyof TftOverlayBridge]: `${Service}.${keyof TftOverlayBridge[Service] & string}`;
}[keyof TftOverlayBridge];

// A page opens its bridge once, so all tests of a file share these.
const eventBus = new BaseEventBus();
const operations = new Map<string, Mock>();

function operation(name: string): Mock {
  if (!operations.has(name))
    operations.set(
      name,
      vi.fn(async () => undefined),
    );
  return operations.get(name)!;
}

const gameBridge = new Proxy({ eventBus } as Record<string, unknown>, {
  get(members, service: string) {
    if (service === 'getDefaultSerializableState') return async () => SNAPSHOT;
    return members[service] ?? new Proxy({}, { get: (_, name: string) => operation(`${service}.${name}`) });
  },
});

const FULL_HD = { width: 1920, height: 1080 };

/** A page that has started before any data came: every store takes its value from its getter. */
const SNAPSHOT = {
  hasMatchReports: true,
  tftSettingsService: { defaultScale: 1, overlayToggle: true, overlayCommonSettings: {}, hotkeys: {} },
  currentSummonerSpecificDataService: {},
  recommendedCompositionsService: { isLoading: false },
  dimensionsService: {
    overlayWindowDimensions: { overlaySize: FULL_HD, overlayBounds: { x: 0, y: 0, ...FULL_HD } },
    widgetPositions: Object.fromEntries(PLACED_TFT_WIDGETS.map((name) => [name, { x: 0, y: 0 }])),
  },
  liveDataService: { augmentsSelectionRoundNumber: 0 },
  dataService: { gameSet: DEFAULT_GAME_SET },
  displayService: {},
  staticDataService: {},
  preGameDataService: { preGameData: {} },
  accountService: {},
  competitorsMatchHistoryService: { matchHistoryData: new Map(), isLoading: false },
};

/** What the bridge's operations answer. All others answer nothing. */
export type Answers = Partial<Record<Operation, unknown>>;

/** Draws a view in the overlay's page, over a game of 1920 × 1080 in the default set. */
export async function renderInOverlay(
  view: ReactNode,
  answers: Answers = {},
  windowKey: string | null = TftOverlayWidgetNameElectron.MAIN_WINDOW,
  hasMatchReports = true,
) {
  const { bridge, tracked } = desktopPage();
  Object.assign(bridge, { eventBus, getGameBridge: () => gameBridge });
  vi.stubGlobal('__WINDOW_KEY__', windowKey);
  operations.clear();
  SNAPSHOT.hasMatchReports = hasMatchReports;
  for (const [name, answer] of Object.entries(answers)) operation(name).mockResolvedValue(answer);
  await initDesktopTftOverlayBridgeElectron();
  await settingsStore.init();
  await act(async () => eventBus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS));
  const drawn = await act(async () => render(view));
  return {
    ...drawn,
    tracked,
    eventBus,
    operation: (name: Operation) => operation(name),
    /** The calls of all setters so far, in their order: name, then arguments. */
    writes: () =>
      [...operations]
        .filter(([name]) => name.includes('.set'))
        .flatMap(([name, { mock }]) =>
          mock.calls.map((args, call) => ({
            at: mock.invocationCallOrder[call]!,
            write: [name.split('.')[1], ...args],
          })),
        )
        .toSorted((a, b) => a.at - b.at)
        .map(({ write }) => write),
    /** An event of the main process. */
    send: <Key extends EventKey>(type: Key, ...args: Key['__args']) =>
      act(async () => eventBus.dispatchEvent(type, ...args)),
  };
}

/** A widget that reports through the window's trackers, which can be made only once the page stands. */
export function withTrackers(Widget: ComponentType<{ analytics: TftOverlayTrackers }>): ReactNode {
  return createElement(function Tracked() {
    const [analytics] = useState(() => new TftOverlayTrackers());
    return createElement(Widget, { analytics });
  });
}
