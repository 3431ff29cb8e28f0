/*
 * Draws a bar with one button per widget that the current queue offers. A click asks the game
 * bridge to flip the widget's toggle and changes nothing here; the button's active look comes back
 * through the toggle state.
 */
import { lolIcon } from '@corvantile/game-lol/format/game-images';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { MenuBar, MenuButton } from '@corvantile/kit/controls/menu-bar';
import type { WidgetLayoutConfig } from '../../frame/layout';
import { WidgetFrame } from '../../frame/widget-frame';
import { getLolOverlayGameBridge } from '../../state/bridge';
import { useHasMatchData } from '../../state/match';
import { useOverlayToggle, useWidgetHotkeys } from '../../state/overlay';
import { useQueueHas, useWidgetToggleState } from '../../state/widgets';
import styles from './main-menu.module.css';

export const MAIN_MENU_LAYOUT: WidgetLayoutConfig = {
  dimensions: { width: 54, height: 208 },
  offsets: { left: 1 },
  zIndex: 100,
};

/** Each widget's icon has the widget's name. */
const ENTRIES = [
  [WidgetName.PLAYER_OVERVIEW, Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE],
  [WidgetName.GAME_OVERVIEW, Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE],
  [WidgetName.MATCHUP_INFO, Hotkey.MATCHUP_INFO_WIDGET_TOGGLE],
  [WidgetName.SETTINGS, Hotkey.SETTINGS_WIDGET_TOGGLE],
] as const;

export function MainMenuWidget() {
  const isToggled = useOverlayToggle();
  // Without match data the bar stays hidden even when the overlay is toggled on.
  const hasMatchData = useHasMatchData();
  const toggles = useWidgetToggleState();
  // Looked up by the hotkey in each entry; one without a binding leaves its button with no badge.
  const hotkeys = useWidgetHotkeys();
  // Filters the entries before drawing, so a widget that the queue lacks leaves no disabled button
  // behind.
  const queueHas = useQueueHas();
  // The frame is hidden by a prop rather than left out, so it stays mounted.
  return (
    <WidgetFrame widgetConfig={MAIN_MENU_LAYOUT} hidden={!isToggled || !hasMatchData}>
      <MenuBar className={styles.bar}>
        {ENTRIES.filter(([widget]) => queueHas(widget)).map(([widget, hotkey]) => (
          <MenuButton
            key={widget}
            name={widget}
            icon={lolIcon(widget)}
            badge={hotkeys[hotkey]?.keyLabel}
            isActive={toggles[widget]}
            onClick={() => void getLolOverlayGameBridge().toggleWidgetToggle(widget)}
          />
        ))}
      </MenuBar>
    </WidgetFrame>
  );
}
