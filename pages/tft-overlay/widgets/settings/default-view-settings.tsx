/*
 * Draws the switches that decide what the overlay shows by default, and sends each change to the
 * settings service. One table holds the label, the analytics report and the special rules of each
 * switch, and both the drawing and the change handler read from it. No state is kept here: a
 * switch shows what `defaults` says, so it moves once the service's new settings come back as
 * props.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TftDefaultSettings, TftDefaultVisibility } from '@corvantile/game-tft/overlay/overlay-state';
import { SwitchToggle } from '@corvantile/kit/controls/switch-toggle';
import { bridge } from '../../state/bridge';
import { hasMatchReports } from '../../state/match';
import { SettingsHelpCategory, SettingsSection } from './settings-section';
import styles from './settings.module.css';

interface Switch {
  label: string;
  /**
   * Called as a bare function, detached from `gameOverlay`, so a reporter put here must not rely
   * on `this`.
   */
  report?: (isOn: boolean) => void;
  /** It shows what a game without reports from its matches cannot have. */
  needsReports?: true;
  /** This one has the same place on the screen, and gives way. */
  rival?: TftDefaultVisibility;
}

const { gameOverlay } = TftAnalytics;
/**
 * The Record type demands an entry for each default visibility, so a new one fails to compile
 * until it is added here. The rival pair names each other, which makes the exclusion work from
 * both sides.
 */
const SWITCHES: Record<TftDefaultVisibility, Switch> = {
  defaultTeamCompPanelVisibility: { label: 'Team comps', report: gameOverlay.teamCompsSwitched },
  defaultNotificationsVisibility: {
    label: 'Notifications',
    report: gameOverlay.notificationsSwitched,
    needsReports: true,
  },
  defaultItemsCheatSheetPanelVisibility: {
    label: 'Items cheat sheet',
    report: gameOverlay.itemsCheatSheetSwitched,
    rival: 'defaultRecommendedItemsPanelVisibility',
  },
  defaultRecommendedItemsPanelVisibility: {
    label: 'Recommended items',
    report: gameOverlay.itemsRecommendationSwitched,
    rival: 'defaultItemsCheatSheetPanelVisibility',
  },
  defaultHighlightsVisibility: {
    label: 'Shop highlights',
    report: gameOverlay.highlightsSwitched,
    needsReports: true,
  },
  defaultLevellingVisibility: {
    label: 'Levelling hints',
    report: gameOverlay.levelingWidgetSwitched,
    needsReports: true,
  },
  defaultPowerUpsVisibility: { label: 'Power Ups', report: gameOverlay.powerUpsSwitched },
};

const HELP = {
  category: SettingsHelpCategory.DefaultView,
  text: 'These toggles determine the information that will be displayed by default. You can turn them on or off at any time.',
};

export function DefaultViewSettings({ defaults }: { defaults: TftDefaultSettings }) {
  function change(name: TftDefaultVisibility, isOn: boolean): void {
    const { settingsService } = bridge();
    const { rival, report } = SWITCHES[name];
    // Runs only when a switch is turned on while its rival is on. With recommended items on,
    // turning on the cheat sheet first writes false for recommended items and then true for the
    // cheat sheet. Turning one off leaves the other alone, so both may be off.
    if (isOn && rival && defaults[rival]) void settingsService.setDefaultVisibility(rival, false);
    // Only the switch that the player clicked is reported, not the rival that gave way.
    report?.(isOn);
    void settingsService.setDefaultVisibility(name, isOn);
  }
  // Switches that need match reports are left out of the list in a game without them, but their
  // stored values are not touched.
  return (
    <SettingsSection title="Default view" help={HELP}>
      {objectKeys(SWITCHES)
        .filter((name) => hasMatchReports() || !SWITCHES[name].needsReports)
        .map((name) => (
          <SwitchToggle
            key={name}
            checked={defaults[name]}
            rightLabel={t(SWITCHES[name].label)}
            onChange={(isOn) => change(name, isOn)}
            className={styles.switch}
          />
        ))}
    </SettingsSection>
  );
}
