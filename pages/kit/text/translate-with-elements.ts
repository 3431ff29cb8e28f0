import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { cloneElement, isValidElement, type ReactNode } from 'react';

type Params = Readonly<Record<string, ReactNode>>;

const PLACEHOLDER = /\{\{\s*([\w$-]+)\s*\}\}/;

/** The translated sentence with texts or views in its `{{name}}`s. One without a value shows its bare name. */
export function translateWithElements(term: string, params: Params): ReactNode[] {
  return fill(term, (name) => params[name] ?? name);
}

/** As `translateWithElements`, but an empty text, zero and false count as no value too. */
export function tWithElements(term: string, params?: Params): ReactNode {
  return params ? fill(term, (name) => params[name] || name) : t(term);
}

function fill(term: string, valueOf: (name: string) => ReactNode): ReactNode[] {
  return t(term)
    .split(PLACEHOLDER)
    .map((piece, index) => {
      if (index % 2 === 0) return piece;
      const value = valueOf(piece);
      return isValidElement(value) ? cloneElement(value, { key: `${piece}-${index}` }) : value;
    });
}
