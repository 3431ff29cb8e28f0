// Texts come from outside, and the page holds the desktop bridge. So markup is never put into the document: it is
// parsed where nothing runs or loads, and only the elements and attributes named here are built anew from it.

import { marked } from 'marked';
import { createElement, Fragment, type ReactNode } from 'react';
import { AppLink } from '../controls/app-link';
import { Picture } from '../images/picture';
import styles from './markdown.module.css';

/** Draws the token `{{type.first.second}}`. */
export type DrawToken = (type: string, args: string[]) => ReactNode;

const TOKEN = /\{\{(\w*\.[^{]*)\}\}/;
const words = (text: string) => new Set(text.split(' '));
const PLAIN_TAGS = words(
  'b strong i em u s del sub sup small mark code pre blockquote h1 h2 h3 h4 h5 h6 ul ol li table thead tbody tr th td',
);
/** Their content is no text for a reader. Any other unknown element leaves its content behind. */
const DROPPED_TAGS = words('script style iframe object noscript textarea select title svg math');

export function parseMarkdown(text: string): DocumentFragment {
  const template = document.createElement('template');
  template.innerHTML = marked.parse(text, { async: false }).trim();
  return template.content;
}

export function markupToViews(parent: Node, drawToken: DrawToken): ReactNode[] {
  return [...parent.childNodes].map((node, index) => (
    <Fragment key={index}>
      {node instanceof Text && textToViews(node.data, drawToken)}
      {node instanceof Element && elementToView(node, drawToken)}
    </Fragment>
  ));
}

function textToViews(text: string, drawToken: DrawToken): ReactNode[] {
  return text.split(TOKEN).map((piece, index) => {
    if (index % 2 === 0) return piece;
    const [type = '', ...args] = piece.split('.');
    return <Fragment key={index}>{drawToken(type, args)}</Fragment>;
  });
}

function elementToView(element: Element, drawToken: DrawToken): ReactNode {
  const tag = element.localName;
  if (DROPPED_TAGS.has(tag)) return null;
  const attribute = (name: string) => element.getAttribute(name) ?? undefined;
  const children = markupToViews(element, drawToken);
  switch (tag) {
    case 'br':
    case 'hr':
      return createElement(tag);
    case 'p':
      return children.length > 0 && <div className={styles.paragraph}>{children}</div>;
    case 'a':
      return <AppLink to={attribute('href') || '#'}>{children}</AppLink>;
    case 'img':
      return <Picture src={attribute('src')} alt={attribute('alt')} isCutOut className={styles.image} />;
    case 'font':
      return <span style={{ color: attribute('color') }}>{children}</span>;
    case 'div':
    case 'span':
      return createElement(tag, { 'data-tag': attribute('data-tag') }, children);
    default:
      return PLAIN_TAGS.has(tag) ? createElement(tag, null, children) : children;
  }
}
