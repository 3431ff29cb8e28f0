import type { Nullable } from '../types/lang';
import { getConfig } from './config/config';

export interface LocationLike {
  pathname?: string;
  search?: string;
  hash?: string;
}

const IMAGE_URL = /^[^'"<>]+\.(?:jpe?g|png|webp)\S*$/;

export function locationToString(location: string | LocationLike): string {
  if (typeof location === 'string') return location;
  return (location.pathname ?? '') + withMark('?', location.search) + withMark('#', location.hash);
}

function withMark(mark: string, part = ''): string {
  return part === '' || part.startsWith(mark) ? part : mark + part;
}

/** Takes a path that is not encoded yet: a percent sign is encoded like any other character. */
export function buildAbsoluteUrl(path: string): string {
  return getConfig().APP_ORIGIN + encodeURI(path.toWellFormed());
}

// @unused
export function locationToUrl(location: string | LocationLike): string {
  return buildAbsoluteUrl(locationToString(location));
}

/** Decides how a page draws a link, by its text alone. Whatever decides on trust compares origins instead. */
// @unused
export function isExternalUrl(url: Nullable<string>): boolean {
  if (!url) return false;
  const link = url.trim();
  return !['#', '/', getConfig().APP_ORIGIN].some((start) => link.startsWith(start));
}

/** An address on the web app's origin becomes a path. */
export function sanitizeLinkUrl(link: string): string {
  const url = URL.parse(link);
  if (url?.origin !== getConfig().APP_ORIGIN) return link;
  // As a link of its own, a path that begins with two slashes would lead to another host.
  return url.pathname.startsWith('//') ? link : locationToString(url);
}

export function replaceHttpToHttps(link: string): string {
  const url = link.startsWith('http:') ? URL.parse(link) : null;
  if (!url) return link;
  url.protocol = 'https:';
  return url.href.replace(/\/$/, '');
}

/** A link as a person typed it, made into a path of the web app or a secure address. */
// @unused
export function handleLinkProtocol<Link extends Nullable<string>>(link: Link): Link | string {
  if (!link || link.startsWith('/')) return link;
  return link.startsWith('http') ? sanitizeLinkUrl(replaceHttpToHttps(link)) : `https://${link}`;
}

// @unused
export function getLastPathSegment(url: string): string {
  const path = withoutQueryAndHash(url).replace(/\/$/, '');
  return path.slice(path.lastIndexOf('/') + 1);
}

// @unused
export function getFileFormatFromSourceUrl(url: string): string | null {
  return withoutQueryAndHash(url.slice(url.lastIndexOf('.') + 1)) || null;
}

function withoutQueryAndHash(text: string): string {
  return text.replace(/[?#].*/s, '');
}

// @unused
export function makeSafeUrlString(text: string): string {
  return text.replaceAll(' ', '-').replace(/[^\w-]/g, '');
}

// @unused
export function isImageUrlValid(url: string): boolean {
  return IMAGE_URL.test(url);
}
