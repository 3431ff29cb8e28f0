/*
 * Draws a span with one icon, where the action type chooses both the style and, unless `iconUrl`
 * is given, the icon.
 */
import { systemIcon } from '../images/addresses';
import { Icon } from '../images/icon';
import { cx } from '../theme/cx';
import styles from './action-overlay.module.css';

/**
 * The values double as class names and, but for `pick`, as icon names, so a new one needs a style
 * and an icon of the same name.
 */
export const OverlayActionType = { EDIT: 'edit', PICK: 'pick', DELETE: 'delete' } as const;
export type OverlayActionType = (typeof OverlayActionType)[keyof typeof OverlayActionType];

export const OverlayActionForm = { SQUARE: 'square', ROUND: 'round' } as const;
export type OverlayActionForm = (typeof OverlayActionForm)[keyof typeof OverlayActionForm];

interface Props {
  type: OverlayActionType;
  form?: OverlayActionForm;
  iconUrl?: string;
  className?: string;
}

/** Lies over a picture and says what a click on it does, or did. */
export function ActionOverlay({ type, form, iconUrl, className }: Props) {
  // `edit` asks for the icon `edit`, while `pick` asks for `check`.
  return (
    <span
      className={cx(
        styles.overlay,
        styles[type],
        form === OverlayActionForm.ROUND && styles.round,
        className,
      )}
    >
      <Icon src={iconUrl ?? systemIcon(type === OverlayActionType.PICK ? 'check' : type)} />
    </span>
  );
}
