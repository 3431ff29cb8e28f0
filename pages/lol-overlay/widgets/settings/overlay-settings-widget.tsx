/*
 * Draws the settings panel of the overlay, which holds either two tabs or, in their place, the
 * page of a single widget. The choice hangs on one piece of state: the display tab sets a key of
 * `SUB_VIEWS`, the back row clears it, and caption and body both come from the entry it names.
 * Whether the panel is open is kept outside, in the widget state, so closing it hides the frame
 * and leaves the component mounted.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { Tab, Tabs, TabsVariant } from '@corvantile/kit/controls/tabs';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Panel, PanelBody, PanelHeader } from '@corvantile/kit/panels/panel';
import { useState } from 'react';
import { WidgetFrame } from '../../frame/widget-frame';
import { getLolOverlayDefaultState, getLolOverlayGameBridge } from '../../state/bridge';
import { useHasMatchData } from '../../state/match';
import { useOverlaySettings } from '../../state/overlay';
import { useWidgetOpen } from '../../state/widgets';
import { DisplaySettingsTab } from './display-settings-tab';
import { HotkeysTab } from './hotkeys-tab';
import { SUB_VIEWS, type SubViewName } from './sub-views';
import styles from './settings.module.css';

/** The values are the labels too. */
const SettingsTabKey = { DisplaySettings: 'Display settings', Hotkeys: 'Hotkeys' };

/** Clears the main menu. */
const LEFT_OFFSET = 72;

export function OverlaySettingsWidget() {
  const isOpen = useWidgetOpen(WidgetName.SETTINGS);
  const hasMatchData = useHasMatchData();
  const { scale } = useOverlaySettings();
  // Tab and sub view are held here, above the keyed body, so they outlast its remount: a player
  // who closes the panel on the tracker page finds that page again at the next opening.
  const [tab, setTab] = useState(SettingsTabKey.DisplaySettings);
  const [subViewName, setSubViewName] = useState<SubViewName>();
  // Has to stay below the hooks: React needs the same hooks in the same order at each render, with
  // or without match data.
  if (!hasMatchData) return null;

  // Undefined while no page is chosen, which selects the tabs and the general caption below.
  const subView = subViewName && SUB_VIEWS[subViewName];
  // The offset grows with the overlay's scale: at 1.5 the panel starts 72 * 1.5 = 108 from the
  // left.
  const layout = {
    dimensions: { width: 440, height: 610 },
    offsets: { left: LEFT_OFFSET * scale },
    zIndex: 1000,
  };
  return (
    <WidgetFrame widgetConfig={layout} hidden={!isOpen}>
      <Panel className={styles.panel}>
        <Header caption={subView?.caption ?? 'Overlay Settings'} />
        {/* Made anew at each opening: lists are closed, and the sliders stand at the stored values. */}
        <PanelBody key={String(isOpen)} className={styles.body}>
          {subView ? (
            <>
              <BackRow onClick={() => setSubViewName(undefined)} />
              <subView.View />
            </>
          ) : (
            <>
              <Tabs variant={TabsVariant.Content} value={tab} onChange={setTab} className={styles.tabs}>
                {Object.values(SettingsTabKey).map((key) => (
                  <Tab key={key} value={key} label={t(key)} />
                ))}
              </Tabs>
              {tab === SettingsTabKey.Hotkeys ? (
                <HotkeysTab />
              ) : (
                <DisplaySettingsTab onOpen={setSubViewName} />
              )}
            </>
          )}
          <p className={styles.version}>
            {t('LoL Overlay version {{version}}', { version: getLolOverlayDefaultState().version ?? '' })}
          </p>
        </PanelBody>
      </Panel>
    </WidgetFrame>
  );
}

/**
 * Takes the English caption and translates it itself, so callers pass the raw text. The button
 * sends a toggle and changes nothing here; the panel hides once `isOpen` comes back false.
 */
function Header({ caption }: { caption: string }) {
  return (
    <PanelHeader className={styles.header}>
      <span>{t(caption)}</span>
      <button
        type="button"
        className={styles.close}
        onClick={() => void getLolOverlayGameBridge().toggleWidgetToggle(WidgetName.SETTINGS)}
      >
        <Icon src={systemIcon('16-close')} size={14} alt="close" />
      </button>
    </PanelHeader>
  );
}

function BackRow({ onClick }: { onClick: () => void }) {
  return (
    <button type="button" className={styles.back} onClick={onClick}>
      <Icon src={systemIcon('left-line-arrow')} alt="back" />
      <span>{t('Back to Overlay Settings')}</span>
    </button>
  );
}
