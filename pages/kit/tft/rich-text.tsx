/*
 * Draws markdown through the shared `Markdown` view, with a substitution function that turns
 * `{{symbol.chosen}}` into a small icon.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { ReactNode } from 'react';
import { Picture } from '../images/picture';
import { Markdown, type MarkdownProps } from '../text/markdown';
import { cx } from '../theme/cx';
import { tftImage } from './addresses';
import styles from './rich-text.module.css';

/** Markdown that also knows the symbol of a chosen synergy. */
export function TftRichText({
  className,
  ...props
}: Pick<MarkdownProps<never>, 'markdownText' | 'className'>) {
  return (
    <Markdown substitutionFunction={substituteChosen} className={cx(styles.text, className)} {...props} />
  );
}

function substituteChosen(type: string, [symbol]: string[]): ReactNode {
  // Both parts must match: `{{symbol.other}}` has the right type but another symbol, so it gets
  // null and not the chosen icon.
  if (type !== 'symbol' || symbol !== 'chosen') return null;
  return (
    <span className={styles.chosen}>
      <Picture src={tftImage('ui/icons/chosen-synergy.svg')} alt={t('Chosen')} isCutOut size={14} />
    </span>
  );
}
