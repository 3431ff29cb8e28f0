/*
 * Lays out the main tab of the overlay's settings: switches for widgets, sliders for the scale and
 * opacity of the overlay, and links to the settings of single widgets. Values come from the
 * overlay's state and changes go out through the bridge, so the tab keeps no copy of its own. A
 * link only passes a view's name to onOpen, and the parent does the rest.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { ScaleSlider } from '@corvantile/kit/controls/scale-slider';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { getLolOverlayGameBridge as bridge } from '../../state/bridge';
import { useOverlaySettings } from '../../state/overlay';
import { useQueueHas } from '../../state/widgets';
import { SettingRow, WidgetSwitch } from './setting-rows';
import type { SubViewName } from './sub-views';
import styles from './settings.module.css';

export function DisplaySettingsTab({ onOpen }: { onOpen: (name: SubViewName) => void }) {
  // The opacity slider starts at 0.3, so the widgets cannot be faded out completely from here; the
  // scale slider ends at 2.
  const { scale, opacity } = useOverlaySettings();
  const queueHas = useQueueHas();
  // These two guard only the links. The switches are listed without a condition because
  // WidgetSwitch leaves itself out where the queue lacks its widget, as the Arena test of the
  // settings widget expects. The link for gold to next item is there in every queue.
  const hasTracker = queueHas(WidgetName.PERFORMANCE_TRACKER);
  const hasGoldDifference = queueHas(WidgetName.GOLD_DIFFERENCE);
  return (
    <div className={styles.controls}>
      <div>
        <WidgetSwitch
          widget={WidgetName.PERFORMANCE_TRACKER}
          label={t('Performance tracker')}
          help={t('This will enable or disable Performance tracker widget.')}
        />
        <WidgetSwitch
          widget={WidgetName.GOLD_DIFFERENCE}
          label={t('Gold difference')}
          help={t('Shows the individual gold difference based on items purchased in the inventory.')}
        />
        <WidgetSwitch
          widget={WidgetName.SKILL_HIGHLIGHTER}
          label={t('skill to learn')}
          help={t('This will enable or disable Skill Highlighter.')}
        />
      </div>
      <SettingRow
        title={t('Widgets scale')}
        help={t(
          'This determines how large the overlay widgets will be on the screen. The larger the scale, the larger the components.',
        )}
      >
        <ScaleSlider value={scale} maxValue={2} onChange={(value) => void bridge().setOverlayScale(value)} />
      </SettingRow>
      <SettingRow title={t('transparency')} help={t('This determines overlay components transparency.')}>
        <ScaleSlider
          value={opacity}
          minValue={0.3}
          onChange={(value) => void bridge().setOverlayOpacity(value)}
        />
      </SettingRow>
      <nav className={styles.links}>
        {hasTracker && <Link label={t('Performance Tracker Settings')} onClick={() => onOpen('tracker')} />}
        {hasGoldDifference && (
          <Link label={t('Gold Difference Settings')} onClick={() => onOpen('goldDifference')} />
        )}
        <Link label={t('Gold To Next Item Settings')} onClick={() => onOpen('goldToNextItem')} />
      </nav>
    </div>
  );
}

/**
 * A button and not an anchor, since it opens a view inside the widget and has no address to go to.
 */
function Link({ label, onClick }: { label: string; onClick: () => void }) {
  return (
    <button type="button" className={styles.link} onClick={onClick}>
      <span>{label}</span>
      <Icon src={systemIcon('right-arrow')} size={12} />
    </button>
  );
}
