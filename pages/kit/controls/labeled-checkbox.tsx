/*
 * Draws a checkbox with its label, where a styled box stands in for the hidden native input. The
 * input lies inside the label, so a click on the text toggles it.
 */
import type { ReactNode } from 'react';
import { systemIcon } from '../images/addresses';
import { Icon } from '../images/icon';
import styles from './labeled-checkbox.module.css';

export interface LabeledCheckboxProps {
  id?: string;
  label: ReactNode;
  /**
   * The caller owns this state: `onChange` only proposes the opposite value, and the tick changes
   * once that is passed back.
   */
  isChecked: boolean;
  isDisabled?: boolean;
  onChange: (isChecked: boolean) => void;
}

export function LabeledCheckbox({ id, label, isChecked, isDisabled, onChange }: LabeledCheckboxProps) {
  return (
    <label className={styles.label}>
      <input
        hidden
        id={id}
        type="checkbox"
        checked={isChecked}
        disabled={isDisabled}
        onChange={() => onChange(!isChecked)}
      />
      <span className={styles.box}>{isChecked && <Icon src={systemIcon('check')} />}</span>
      {label}
    </label>
  );
}
