import type { ReportEvent } from './event';

export interface CleanOptions {
  /** For the request's address; by default its query is removed. */
  normalizeUrl?: (url: string | undefined) => string | undefined;
}

const PRIVATE_HEADER = /^(?:authorization|cookie|referer)$/i;
const BREADCRUMB_URL_FIELDS = ['url', 'from', 'to'];

/** Anything but a text comes back unchanged. */
export function removeQueryParamsFromUrl<Url>(url: Url): Url | string {
  return typeof url === 'string' ? url.replace(/\?.*/s, '') : url;
}

/** Takes queries, cookies and credentials out of the event, in place. */
export function cleanEvent(
  event: ReportEvent,
  { normalizeUrl = removeQueryParamsFromUrl }: CleanOptions = {},
): void {
  const { request, breadcrumbs = [] } = event;
  if (request) {
    request.url = normalizeUrl(request.url);
    delete request.query_string;
    delete request.cookies;
    for (const name of Object.keys(request.headers ?? {})) {
      if (PRIVATE_HEADER.test(name)) delete request.headers?.[name];
    }
  }
  for (const { data } of breadcrumbs) {
    for (const field of BREADCRUMB_URL_FIELDS) {
      if (data?.[field]) data[field] = removeQueryParamsFromUrl(data[field]);
    }
  }
}
