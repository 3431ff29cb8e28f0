/*
 * Draws the overlay's main menu as a bar of toggle buttons and turns clicks into settings writes.
 * The visibility flags are read from the settings state, handed to each button as its pressed
 * state, and a click asks the settings service for the opposite value. Nothing here stores whether
 * a panel is open, so a button changes its look only once the flags themselves change.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { TftInGameOverlayHotkeys } from '@corvantile/game-tft/overlay/hotkeys';
import { DEFAULT_GAME_SET } from '@corvantile/game-tft/types/game-set';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Badge } from '@corvantile/kit/marks/badge';
import { useMenuZoom } from '../../frame/room';
import { PlacedWidget } from '../../frame/widget-box';
import { bridge } from '../../state/bridge';
import { hasMatchReports } from '../../state/match';
import { useTftGameSet } from '../../state/set-data';
import { useTftOverlayHotkey, useTftWidgetsVisibilitySettings } from '../../state/settings';
import styles from './main-menu.module.css';

const menuIcon = (name: string) => figmaIcon('side-menu-icon', name);

/**
 * The order here is the order on the bar. `panel` is more than an id: it is built into both the
 * flag and the setter, so `TeamCompPanel` reads `isTeamCompPanelShown` and calls
 * `setIsTeamCompPanelShown`, and a rename must fit both. `label` passes through translation, while
 * `reported` goes to analytics as it stands. `as const` keeps the literal strings that these
 * composed names are typed by.
 */
const ENTRIES = [
  {
    panel: 'ItemsCheatSheetPanel',
    label: 'Items Cheat Sheet',
    reported: 'Items cheat sheet',
    icon: () => menuIcon('items'),
  },
  {
    panel: 'RecommendedItemsPanel',
    label: 'Recommended Items',
    reported: 'Recommended items',
    icon: () => menuIcon('recommended-item'),
  },
  {
    panel: 'LiveCompanion',
    label: 'Live companion',
    reported: 'Live companion overview',
    icon: () => menuIcon('live-companion'),
  },
  { panel: 'TeamCompPanel', label: 'Team Comps', reported: 'Team comp', icon: () => menuIcon('team-comps') },
  { panel: 'Settings', label: 'Settings', reported: 'Settings', icon: () => systemIcon('settings') },
] as const;
type Entry = (typeof ENTRIES)[number];

/** They share one place on the screen, so at most one is open. */
const EXCLUSIVE_PANELS: Entry['panel'][] = ['Settings', 'RecommendedItemsPanel', 'ItemsCheatSheetPanel'];

/**
 * The scouting entry is the only one that can be missing, and the only one that gets a hotkey
 * badge.
 */
export function TftMainMenuWidget() {
  const flags = useTftWidgetsVisibilitySettings();
  // The call after `&&` is skipped in every other set, so `hasMatchReports` must stay free of
  // hooks.
  const canScout = useTftGameSet() === DEFAULT_GAME_SET && hasMatchReports();
  const scoutingKey = useTftOverlayHotkey(TftInGameOverlayHotkeys.LIVE_COMPANION_WIDGET_TOGGLE);
  const zoom = useMenuZoom();
  // Without flags no button could tell whether it is pressed. The return stands below the hooks,
  // which must run in the same order at each render.
  if (!flags) return null;
  return (
    <PlacedWidget widget="MAIN_MENU">
      <div className={styles.bar} style={{ zoom }}>
        {ENTRIES.filter(({ panel }) => panel !== 'LiveCompanion' || canScout).map((entry) => (
          <MainMenuButton
            key={entry.panel}
            entry={entry}
            isActive={flags[`is${entry.panel}Shown`]}
            tag={entry.panel === 'LiveCompanion' ? scoutingKey?.binding : undefined}
          />
        ))}
      </div>
    </PlacedWidget>
  );
}

/**
 * `isActive` serves twice: it is announced as the pressed state, and its opposite is what the
 * click asks for. Without a `tag` the button has its icon alone.
 */
function MainMenuButton({ entry, isActive, tag }: { entry: Entry; isActive: boolean; tag?: string }) {
  return (
    <button
      type="button"
      className={styles.button}
      aria-label={t(entry.label)}
      aria-pressed={isActive}
      onClick={() => switchPanel(entry, !isActive)}
    >
      <Icon src={entry.icon()} size={24} />
      {tag && <Badge type="soon" value={tag} className={styles.tag} />}
    </button>
  );
}

/**
 * Reports the click, closes the rivals, then writes the panel's own flag. Opening Settings sends
 * false for RecommendedItemsPanel and ItemsCheatSheetPanel, then true for Settings. The rivals get
 * their false on a closing click too, whether or not they were open. TeamCompPanel and
 * LiveCompanion are not exclusive and cause a single write. The writes are started in this order
 * but not awaited.
 */
function switchPanel({ panel, reported }: Entry, isShown: boolean): void {
  const { settingsService } = bridge();
  TftAnalytics.gameOverlay.menuButtonClicked(reported, isShown);
  if (EXCLUSIVE_PANELS.includes(panel)) {
    for (const other of EXCLUSIVE_PANELS)
      if (other !== panel) void settingsService[`setIs${other}Shown`](false);
  }
  void settingsService[`setIs${panel}Shown`](isShown);
}
