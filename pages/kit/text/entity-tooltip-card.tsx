/*
 * Draws a tooltip card with a picture and name on top and a formatted description below, leaving
 * out what is not given.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Picture } from '../images/picture';
import { cx } from '../theme/cx';
import { DescriptionMarkup } from './rich-text';
import styles from './rich-text.module.css';

/**
 * Two or more breaks with at most white space between them become one: 'a<br> <br/>b' turns into
 * 'a<br>b'. A single break does not match.
 */
const REPEATED_BREAKS = /<br\s*\/?>(?:\s*<br\s*\/?>)+/gi;

interface Props {
  iconUrl?: Nullable<string>;
  name?: Nullable<string>;
  description?: Nullable<string>;
  className?: string;
}

/** The card of an item, a rune or a summoner spell. It draws its own frame. */
export function EntityTooltipCard({ iconUrl, name, description, className }: Props) {
  // The picture needs the name for its alt text, so an icon without a name is not drawn, while a
  // name without an icon is.
  return (
    <div className={cx(styles.card, className)}>
      <div className={styles.cardHeader}>
        {name && iconUrl && <Picture src={iconUrl} alt={name} size={40} />}
        {name}
      </div>
      {description && <DescriptionMarkup markdownText={description.replace(REPEATED_BREAKS, '<br>')} />}
    </div>
  );
}
