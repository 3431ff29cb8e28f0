/*
 * Assembles the settings panel from its sections and shows it while the visibility settings say
 * so. The default settings are fetched once here and handed to the two sections that need them,
 * while the others read their own stores. Closing asks the service to hide the panel, and it
 * disappears when that setting comes back changed.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { PanelWithHeader } from '../../controls/panel-with-header';
import { useMenuPanelStyle } from '../../frame/augment-cards';
import { PlacedWidget } from '../../frame/widget-box';
import { bridge } from '../../state/bridge';
import { useIsShown, useTftDefaultSettings } from '../../state/settings';
import { ScrollArea } from '../team-comps/list/scroll-area';
import { DefaultViewSettings } from './default-view-settings';
import { DefaultTeamCompSettings, DragLockSettings, HotkeysSettings, ScaleSettings } from './sections';
import styles from './settings.module.css';

/**
 * Starts empty and is filled by asking the data service; a failure is logged to the console. As
 * long as it is empty the panel's last line reads 1.0.0.
 */
const appVersion = createStore<string>({
  first: () => '',
  follow: ({ ask }) => ask(() => bridge().dataService.getAppVersion(), console.error),
});

export function TftSettingsWidget() {
  const isShown = useIsShown('isSettingsShown');
  const defaults = useTftDefaultSettings();
  const version = useStore(appVersion);
  const style = useMenuPanelStyle();
  // The defaults must be there before the sections are drawn, because they read fields such as
  // `defaultTeamComp` without a check. The return comes after the hooks so that their order stays
  // the same.
  if (!isShown || !defaults) return null;
  return (
    <PlacedWidget widget="SETTINGS" style={style}>
      <PanelWithHeader
        caption={t('Overlay settings')}
        onClose={() => void bridge().settingsService.setIsSettingsShown(false)}
        className={styles.panel}
      >
        <ScrollArea className={styles.body}>
          <DefaultViewSettings defaults={defaults} />
          <DefaultTeamCompSettings defaultTeamCompSlug={defaults.defaultTeamComp} />
          <ScaleSettings />
          <HotkeysSettings />
          <DragLockSettings />
          <div className={styles.version}>{t('Version {{version}}', { version: version || '1.0.0' })}</div>
        </ScrollArea>
      </PanelWithHeader>
    </PlacedWidget>
  );
}
