import type { Nullable } from '../types/lang';
import { decodeUriComponentSafe } from './encoding';
import { createDict, omitNullable } from './object';

type QueryValue = Nullable<string | number | boolean>;
export type QueryParams = Readonly<Record<string, QueryValue | readonly QueryValue[]>>;

/** A name without "=" reads as null, a name given more than once as a list. */
export type ParsedQuery = Record<string, string | null | (string | null)[]>;

/** Reads a query, with or without its leading question mark. Plus signs are blanks. */
export function parseQuery(query: string): ParsedQuery {
  const parsed: ParsedQuery = createDict();
  for (const pair of query.replace(/^\?/, '').split('&').filter(Boolean)) {
    const [rawName, rawValue] = cutAt('=', pair.replaceAll('+', ' '));
    const name = decodeUriComponentSafe(rawName);
    const value = rawValue === null ? null : decodeUriComponentSafe(rawValue);
    const earlier = parsed[name];
    parsed[name] = earlier === undefined ? value : [earlier, value].flat();
  }
  return parsed;
}

/** Names in ascending order; a list repeats its name, null writes the bare name, an absent value nothing. */
export function stringifyQuery(params: QueryParams): string {
  return Object.keys(params)
    .sort()
    .flatMap((name) =>
      [params[name]]
        .flat()
        .filter((value) => value !== undefined)
        .map((value) => (value === null ? encode(name) : `${encode(name)}=${encode(String(value))}`)),
    )
    .join('&');
}

/** Parameters without a value are left out, and so is the question mark when none remains. */
export function makePathWithQueryParams(path: string, queryParams: QueryParams = {}): string {
  const query = stringifyQuery(omitNullable(queryParams));
  return query ? `${path}?${query}` : path;
}

/** Lays the parameters over the path's own. The hash is dropped, and the question mark is always there. */
export function mutatePathQueryParams(path: string, params: QueryParams): string {
  const [withoutHash] = cutAt('#', path);
  const [base, query] = cutAt('?', withoutHash);
  return `${base}?${stringifyQuery({ ...parseQuery(query ?? ''), ...params })}`;
}

function cutAt(mark: string, text: string): [before: string, after: string | null] {
  const index = text.indexOf(mark);
  return index < 0 ? [text, null] : [text.slice(0, index), text.slice(index + 1)];
}

function encode(text: string): string {
  // Half of a surrogate pair would make the encoder throw.
  return encodeURIComponent(text.toWellFormed());
}
