/*
 * Building blocks for the pages of the settings panel: a titled group around any control, and a
 * line with a switch, both with an optional or fixed help icon. `WidgetSwitch` ties such a line to
 * one widget, reading its state from the store and sending changes over the bridge. Nothing here
 * keeps a copy of a value, so a switch shows what the store says.
 */
import type { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { SwitchToggle } from '@corvantile/kit/controls/switch-toggle';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import { tooltipContentFn } from '@corvantile/kit/tooltip/tooltip-content';
import type { ReactNode } from 'react';
import { getLolOverlayGameBridge } from '../../state/bridge';
import { useQueueHas, useWidgetEnabledState } from '../../state/widgets';
import styles from './settings.module.css';

/**
 * The title also names the group for screen readers, as the visible text is a plain span. Both
 * texts must come translated.
 */
export function SettingRow({ title, help, children }: { title: string; help: string; children: ReactNode }) {
  return (
    <div role="group" aria-label={title}>
      <div className={styles.line}>
        <span className={styles.title}>{title}</span>
        <HelpTooltipIcon text={help} />
      </div>
      {children}
    </div>
  );
}

/** Nothing in a queue that lacks the widget. */
export function WidgetSwitch({ widget, label, help }: { widget: WidgetName; label: string; help?: string }) {
  // A widget without an entry counts as off, which keeps `checked` a boolean.
  const isOn = useWidgetEnabledState()[widget] ?? false;
  const queueHas = useQueueHas();
  // Asked after both hooks have run, so their order holds when the queue changes.
  if (!queueHas(widget)) return null;
  return (
    <SwitchRow
      label={label}
      help={help}
      checked={isOn}
      onChange={(value) => void getLolOverlayGameBridge().setWidgetEnabled(widget, value)}
    />
  );
}

interface SwitchRowProps {
  label: string;
  help?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

/**
 * What is left after `label` and `help`, that is `checked` and `onChange`, goes to the toggle as
 * it is.
 */
export function SwitchRow({ label, help, ...toggle }: SwitchRowProps) {
  return (
    <div className={styles.line}>
      <SwitchToggle rightLabel={label} {...toggle} />
      {help && <HelpTooltipIcon text={help} />}
    </div>
  );
}

/**
 * The span has no content, so its role and label are what a screen reader gets.
 */
function HelpTooltipIcon({ text }: { text: string }) {
  return (
    <Tooltip
      tooltipFn={tooltipContentFn(text)}
      placement="right"
      offset={[0, 20]}
      className={tooltipBoxRaised}
      style={{ width: 260 }}
    >
      <span role="img" aria-label="help" className={styles.help} />
    </Tooltip>
  );
}
