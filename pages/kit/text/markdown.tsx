/*
 * Draws a markdown text in two steps: the text is parsed into markup, then the markup becomes
 * views. Each token goes first to the caller's function and then to the built-in elements. Both
 * steps run below an error boundary, so a text that fails shows a message in its place.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { type ReactNode, useMemo } from 'react';
import { WidgetErrorBoundary } from '../page/widget-error-boundary';
import { cx } from '../theme/cx';
import { renderMarkdownElement } from './markdown-elements';
import { markupToViews, parseMarkdown } from './markup-to-views';
import styles from './markdown.module.css';

export interface MarkdownProps<Data> {
  markdownText: Nullable<string>;
  /** Draws a token `{{type.argument}}`. What it leaves goes to the built-in elements, or is dropped. */
  substitutionFunction?: (type: string, args: string[], data: Data | undefined) => ReactNode;
  rtStaticDataProps?: Data;
  className?: string;
}

export function Markdown<Data>({ className, ...props }: MarkdownProps<Data>) {
  // The text is the boundary's key: a new text mounts it afresh, so the error of an earlier one
  // does not stay on screen.
  return (
    <div className={cx(styles.markdown, className)}>
      <WidgetErrorBoundary key={props.markdownText} FallbackFC={MarkdownError}>
        <Content {...props} />
      </WidgetErrorBoundary>
    </div>
  );
}

function Content<Data>({ markdownText, substitutionFunction, rtStaticDataProps }: MarkdownProps<Data>) {
  // Parsing depends on the text alone, so new data repeats just the step below. A
  // substitutionFunction created anew at each drawing repeats that step every time.
  const markup = useMemo(() => parseMarkdown(markdownText ?? ''), [markdownText]);
  // Any falsy result of the caller's function, such as null or an empty string, passes the token
  // on to renderMarkdownElement.
  return useMemo(
    () =>
      markupToViews(
        markup,
        (type, args) =>
          substitutionFunction?.(type, args, rtStaticDataProps) || renderMarkdownElement(type, args),
      ),
    [markup, substitutionFunction, rtStaticDataProps],
  );
}

function MarkdownError() {
  return (
    <div className={styles.error}>
      {t('Error rendering markdown markup, please check syntax and try again')}
    </div>
  );
}
