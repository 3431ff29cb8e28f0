import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TftDefaultSettings } from '@corvantile/game-tft/overlay/overlay-state';
import { SwitchToggle } from '@corvantile/kit/controls/switch-toggle';
import { bridge } from '../../state/bridge';
import { hasMatchReports } from '../../state/match';
import { SettingsHelpCategory, SettingsSection } from './settings-section';
import styles from './settings.module.css';

const SWITCHES = [
  ['TeamCompPanel', 'Team comps', 'teamCompsSwitched'],
  ['Notifications', 'Notifications', 'notificationsSwitched'],
  ['ItemsCheatSheetPanel', 'Items cheat sheet', 'itemsCheatSheetSwitched'],
  ['RecommendedItemsPanel', 'Recommended items', 'itemsRecommendationSwitched'],
  ['Highlights', 'Shop highlights', 'highlightsSwitched'],
  ['Levelling', 'Levelling hints', 'levelingWidgetSwitched'],
  ['PowerUps', 'Power Ups', 'powerUpsSwitched'],
] as const;
const SWITCHES_OF_REPORTS = new Set(['Notifications', 'Highlights', 'Levelling']);
type Switch = (typeof SWITCHES)[number];

/** These two share one place on the screen. */
const RIVALS: Partial<Record<Switch[0], Switch[0]>> = {
  ItemsCheatSheetPanel: 'RecommendedItemsPanel',
  RecommendedItemsPanel: 'ItemsCheatSheetPanel',
};

const HELP = {
  category: SettingsHelpCategory.DefaultView,
  text: 'These toggles determine the information that will be displayed by default. You can turn them on or off at any time.',
};

export function DefaultViewSettings({ defaults }: { defaults: TftDefaultSettings }) {
  function change([name, , report]: Switch, isOn: boolean): void {
    const { settingsService } = bridge();
    const rival = RIVALS[name];
    if (isOn && rival && defaults[`default${rival}Visibility`])
      void settingsService[`setDefault${rival}Visibility`](false);
    TftAnalytics.gameOverlay[report](isOn);
    void settingsService[`setDefault${name}Visibility`](isOn);
  }
  return (
    <SettingsSection title="Default view" help={HELP}>
      {SWITCHES.filter(([name]) => hasMatchReports() || !SWITCHES_OF_REPORTS.has(name)).map((entry) => (
        <SwitchToggle
          key={entry[0]}
          checked={defaults[`default${entry[0]}Visibility`]}
          rightLabel={t(entry[1])}
          onChange={(isOn) => change(entry, isOn)}
          className={styles.switch}
        />
      ))}
    </SettingsSection>
  );
}
