/*
 * Holds the settings pages of single widgets, and the table through which the panel finds them by
 * key. Each page reads its values from a settings hook and sends a change straight to the game
 * bridge, without local state or a save button. The tracker has a page of its own with two
 * dropdowns; the two gold widgets share one layout and differ in the widget, title, value and
 * setter they hand to it.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import {
  TrackerDisplaySetting,
  TrackerLayoutSetting,
} from '@corvantile/game-lol/types/desktop/settings.types';
import { ScaleSlider } from '@corvantile/kit/controls/scale-slider';
import { SelectDropdown } from '@corvantile/kit/controls/select-dropdown';
import { getLolOverlayGameBridge as bridge } from '../../state/bridge';
import {
  useGoldDifferenceSettings,
  useGoldToNextItemSettings,
  usePerformanceTrackerSettings,
} from '../../state/widget-settings';
import { SettingRow, WidgetSwitch } from './setting-rows';
import styles from './settings.module.css';

/** The pages of the settings panel that belong to one widget each. */
export const SUB_VIEWS = {
  tracker: { caption: 'Tracker Settings', View: TrackerSettingsView },
  goldDifference: { caption: 'Gold Difference Settings', View: GoldDifferenceSettingsView },
  goldToNextItem: { caption: 'Gold To Next Item Settings', View: GoldToNextItemSettingsView },
};
/**
 * Follows from the table, so a new entry there is at once a valid name for the panel's state.
 */
export type SubViewName = keyof typeof SUB_VIEWS;

/**
 * The views must stay function declarations: `SUB_VIEWS` above takes them while the module loads,
 * and a `const` arrow down here would not have its value yet.
 */
function TrackerSettingsView() {
  // All three values belong to the store. A choice below travels through the bridge, and the
  // control moves once the hook returns the new value.
  const { displaySetting, layout, opacity } = usePerformanceTrackerSettings();
  return (
    <div className={styles.controls}>
      <WidgetSwitch
        widget={WidgetName.PERFORMANCE_TRACKER}
        label={t('Performance tracker')}
        help={t('This will enable or disable the overlay performance tracker.')}
      />
      <SettingRow
        title={t('Display tracker')}
        help={t('This determines if the tracker will always be displayed or only when the user presses tab.')}
      >
        <SelectDropdown
          options={[
            { slug: TrackerDisplaySetting.ON_TAB_ONLY, name: t('On Tab Only') },
            { slug: TrackerDisplaySetting.ALWAYS, name: t('Always') },
            { slug: TrackerDisplaySetting.IN_GAME_ONLY, name: t('In-Game Only') },
          ]}
          selectedSlug={displaySetting}
          onChange={({ slug }) => void bridge().setPerformanceTrackerDisplaySetting(slug)}
          analyticsFilterName="Performance tracker display setting"
          className={styles.select}
        />
      </SettingRow>
      <SettingRow
        title={t('Tracker layout')}
        help={t(
          'This determines if the metrics in tracker will be displayed with a vertical or horizontal layout',
        )}
      >
        <SelectDropdown
          options={[
            { slug: TrackerLayoutSetting.VERTICAL, name: t('vertical') },
            { slug: TrackerLayoutSetting.HORIZONTAL, name: t('horizontal') },
          ]}
          selectedSlug={layout}
          onChange={({ slug }) => void bridge().setPerformanceTrackerLayout(slug)}
          analyticsFilterName="Performance tracker layout setting"
          className={styles.select}
        />
      </SettingRow>
      <SettingRow
        title={t('tracker transparency')}
        help={t('This determines tracker component transparency.')}
      >
        <ScaleSlider
          value={opacity}
          onChange={(value) => void bridge().setPerformanceTrackerOpacity(value)}
        />
      </SettingRow>
    </div>
  );
}

/**
 * The settings hook is called inside the props. That is allowed, as it runs unconditionally at
 * each render of this view.
 */
function GoldDifferenceSettingsView() {
  return (
    <WidgetSettingsView
      widget={WidgetName.GOLD_DIFFERENCE}
      widgetTitle={t('Gold Difference')}
      opacity={useGoldDifferenceSettings().opacity}
      onOpacityChange={(value) => void bridge().setGoldDifferenceOpacity(value)}
    />
  );
}

/**
 * Same layout as for the gold difference, but with its own hook and setter; the two must be
 * changed as a pair, or the slider would show one widget's value and set another's.
 */
function GoldToNextItemSettingsView() {
  return (
    <WidgetSettingsView
      widget={WidgetName.GOLD_TO_NEXT_ITEM}
      widgetTitle={t('Gold To Next Item')}
      opacity={useGoldToNextItemSettings().opacity}
      onOpacityChange={(value) => void bridge().setGoldToNextItemOpacity(value)}
    />
  );
}

/**
 * `opacity` and `onOpacityChange` must concern the same widget as `widget`; the types cannot check
 * that.
 */
interface WidgetSettingsProps {
  widget: WidgetName;
  widgetTitle: string;
  opacity: number;
  onOpacityChange: (value: number) => void;
}

/**
 * The title arrives translated and serves twice: as the label of the switch and inside the help
 * text, so "Gold Difference" gives "This determines Gold Difference component transparency." The
 * switch gets no help and so has no icon. In a queue without the widget the switch is gone, while
 * the transparency row stays.
 */
function WidgetSettingsView({ widget, widgetTitle, opacity, onOpacityChange }: WidgetSettingsProps) {
  return (
    <div className={styles.controls}>
      <WidgetSwitch widget={widget} label={widgetTitle} />
      <SettingRow
        title={t('transparency')}
        help={t('This determines {{widgetTitle}} component transparency.', { widgetTitle })}
      >
        <ScaleSlider value={opacity} onChange={onOpacityChange} />
      </SettingRow>
    </div>
  );
}
