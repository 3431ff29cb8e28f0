import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { HotkeyBadge } from '@corvantile/kit/panels/widget-header';
import { useHotkeyChord } from '../../state/overlay';
import styles from './settings.module.css';

export function HotkeysTab() {
  return (
    <div className={styles.controls}>
      <div className={styles.hotkeys}>
        <Row hotkey={Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE} description={t('Player Overview')} />
        <Row hotkey={Hotkey.MATCHUP_INFO_WIDGET_TOGGLE} description={t('Matchup Info')} />
        <Row hotkey={Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE} description={t('Game State')} />
        <Row hotkey={Hotkey.PERFORMANCE_TRACKER_WIDGET_TOGGLE} description={t('Performance Tracker')} />
        <Row hotkey={Hotkey.SETTINGS_WIDGET_TOGGLE} description={t('Settings')} />
      </div>
      <p className={styles.note}>
        {t('You can change your hotkeys within the app settings')}
        <br />
        {t('While you are not playing')} ;)
      </p>
    </div>
  );
}

function Row({ hotkey, description }: { hotkey: Hotkey; description: string }) {
  return <HotkeyBadge hotkey={useHotkeyChord(hotkey)} description={description} className={styles.hotkey} />;
}
