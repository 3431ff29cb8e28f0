import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { championImage, summonerSpellIcon } from '@corvantile/game-lol/format/game-images';
import { element } from '../panel';

export type Content = Node | string | false | null | undefined;

/** The stand-in CDN has one version of every picture. */
export const IMAGE_VERSION = '1';

/** The bridge gives spells by their ids, and the CDN knows them by their slugs. */
const SPELL_SLUGS: Record<number, string> = {
  4: 'SummonerFlash',
  7: 'SummonerHeal',
  11: 'SummonerSmite',
  12: 'SummonerTeleport',
  14: 'SummonerDot',
};

export function box(className: string, ...content: Content[]): HTMLElement {
  return element('div', { className }, ...content.filter((part): part is Node | string => !!part));
}

/** A titled block, or nothing while it has no content. */
export function block(id: string, title: string, content: Nullable<Content[]>): HTMLElement | null {
  if (!content?.some(Boolean)) return null;
  return element('div', { id, className: 'block' }, element('h3', {}, title), box('content', ...content));
}

export function picture(className: string, src: string, name: string): HTMLElement {
  return element('img', { className, src, alt: name, title: name });
}

export function face(slug: Nullable<string>): HTMLElement {
  return slug ? picture('face', championImage(slug, IMAGE_VERSION), slug) : box('face');
}

/** Champions' faces above a figure. */
export function chip(slugs: Nullable<string>[], caption?: Content): HTMLElement {
  return box('chip', box('row', ...slugs.map(face)), caption);
}

export function spellIcons(ids: Nullable<number[]>): HTMLElement {
  const slugs = ids?.flatMap((id) => SPELL_SLUGS[id] ?? []) ?? [];
  return box('spells', ...slugs.map((slug) => picture('icon', summonerSpellIcon(slug), slug)));
}

export function percent(value: Nullable<number>): string {
  return typeof value === 'number' ? `${value.toFixed(1)} %` : '–';
}

/** "RANKED_SOLO" gives "Ranked solo". */
export function inWords(constant: Nullable<string>): string {
  if (!constant) return '–';
  return constant.charAt(0).toUpperCase() + constant.slice(1).toLowerCase().replaceAll('_', ' ');
}
