/*
 * Draws the overlay's widgets if the page runs in the window meant for it, and takes them all away
 * when the game ends. The root decides between the screen and nothing; the screen puts each widget
 * behind its own error boundary, in a slot that reports it as opened. The end of the game arrives
 * as an event, empties the page, and then resets the stores.
 */
import { getPageGlobal } from '@corvantile/corv-shared/common/utils/dom';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { OverlayWindowNameElectron, type WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { WidgetErrorBoundary } from '@corvantile/kit/page/widget-error-boundary';
import { resetStores } from '@corvantile/kit/store/store';
import { type ReactNode, useEffect, useState } from 'react';
import { PassthroughKeeper } from './frame/passthrough';
import { getLolOverlayGameBridge } from './state/bridge';
import { useReportWidgetOpened } from './state/widgets';
import { WIDGETS, type WidgetViews } from './widgets/widget-list';
import styles from './root.module.css';

/** All widgets, from the window's start to the end of the game. */
export function LolOverlayRoot({ widgets = WIDGETS }: { widgets?: Partial<WidgetViews> }) {
  const isOwnWindow = useWindowCheck();
  const isGameEnded = useGameEnded();
  return isOwnWindow && !isGameEnded ? <Screen widgets={widgets} /> : null;
}

function Screen({ widgets }: { widgets: Partial<WidgetViews> }) {
  return (
    <div className={styles.screen}>
      <PassthroughKeeper />
      {Object.entries(widgets).map(([name, Widget]) => (
        // The frame's own boundary lies below the widget's hooks, and would not catch what those throw.
        <WidgetErrorBoundary key={name}>
          <Slot name={name as WidgetName}>
            <Widget />
          </Slot>
        </WidgetErrorBoundary>
      ))}
    </div>
  );
}

/**
 * The wrapper makes no box of its own, so the widget is laid out as if it were a direct child of
 * the screen.
 */
function Slot({ name, children }: { name: WidgetName; children: ReactNode }) {
  useReportWidgetOpened(name);
  return (
    <div data-widget={name} style={{ display: 'contents' }}>
      {children}
    </div>
  );
}

/** Whether the page was opened in the window that it is made for. Any other is closed. */
function useWindowCheck(): boolean {
  const key = getPageGlobal<string | null>('__WINDOW_KEY__') ?? null;
  const isOwnWindow = key === OverlayWindowNameElectron.OVERLAY_MAIN_ELECTRON;
  useEffect(() => {
    console.info('[Electron Overlay] Initialized:', key);
    if (isOwnWindow) {
      document.title = `Corvantile Overlay - ${key}`;
      return;
    }
    console.warn('[Electron Overlay] Invalid window key:', key);
    console.error("can't resolve widget name, going to close window", { overlayWindowName: key });
    // Without a key there is no name to close by, so the page only stays empty.
    if (key) void getLolOverlayGameBridge().closeOverlayWindow(key);
  }, [key, isOwnWindow]);
  return isOwnWindow;
}

/**
 * Goes from false to true once and never back: only a newly mounted root shows widgets again.
 */
function useGameEnded(): boolean {
  const [isGameEnded, setIsGameEnded] = useState(false);
  useEffect(
    () =>
      getLolOverlayGameBridge().eventBus.addRemoteEventListener(OverlayBridgeEventType.END_OF_GAME, () => {
        console.info('[Electron Overlay] Game ended, hiding overlay');
        setIsGameEnded(true);
      }),
    [],
  );
  // An effect of its own, so that the stores are reset only after the drawing that removed the
  // widgets.
  useEffect(() => {
    if (!isGameEnded) return;
    console.info('end of game handled: hide content');
    resetStores();
  }, [isGameEnded]);
  return isGameEnded;
}
