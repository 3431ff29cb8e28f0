/*
 * Lists the hotkeys of the widgets that the current queue offers, with a note on where to change
 * them. The fixed table ROWS is filtered by queue, and each Row looks up its own key chord, so the
 * tab only displays bindings.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { HotkeyBadge } from '@corvantile/kit/panels/widget-header';
import { useHotkeyChord } from '../../state/overlay';
import { useQueueHas } from '../../state/widgets';
import styles from './settings.module.css';

/**
 * The order here is the order on screen. Each description is also the key passed to t, so
 * rewording one changes which translation is looked up.
 */
const ROWS = [
  {
    widget: WidgetName.PLAYER_OVERVIEW,
    hotkey: Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE,
    description: 'Player Overview',
  },
  {
    widget: WidgetName.MATCHUP_INFO,
    hotkey: Hotkey.MATCHUP_INFO_WIDGET_TOGGLE,
    description: 'Matchup Info',
  },
  {
    widget: WidgetName.GAME_OVERVIEW,
    hotkey: Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE,
    description: 'Game State',
  },
  {
    widget: WidgetName.PERFORMANCE_TRACKER,
    hotkey: Hotkey.PERFORMANCE_TRACKER_WIDGET_TOGGLE,
    description: 'Performance Tracker',
  },
  { widget: WidgetName.SETTINGS, hotkey: Hotkey.SETTINGS_WIDGET_TOGGLE, description: 'Settings' },
];

export function HotkeysTab() {
  const queueHas = useQueueHas();
  return (
    <div className={styles.controls}>
      <div className={styles.hotkeys}>
        {ROWS.filter(({ widget }) => queueHas(widget)).map(({ widget, hotkey, description }) => (
          <Row key={widget} hotkey={hotkey} description={t(description)} />
        ))}
      </div>
      <p className={styles.note}>
        {t('You can change your hotkeys within the app settings')}
        <br />
        {t('While you are not playing')} ;)
      </p>
    </div>
  );
}

/**
 * A component of its own because useHotkeyChord is a hook: called inside the map, the number of
 * hooks would change with the filtered rows.
 */
function Row({ hotkey, description }: { hotkey: Hotkey; description: string }) {
  return (
    <HotkeyBadge
      hotkey={useHotkeyChord(hotkey)}
      description={description}
      isWrapping
      className={styles.hotkey}
    />
  );
}
