/** Scheme, host and port; null for what is no address or has no origin of its own (files, data, custom schemes). */
export function originOf(address: string): string | null {
  const origin = URL.parse(address)?.origin;
  return origin && origin !== 'null' ? origin : null;
}

export function isSameOrigin(a: string, b: string): boolean {
  const origin = originOf(a);
  return origin !== null && origin === originOf(b);
}

/**
 * The guard for every address that comes from outside. In a page that is a file, others could name a network share, whose
 * owner Windows greets with the player's login; and the system runs a file or another program's scheme.
 */
export function isWebAddress(address: string): boolean {
  return /^https?:$/.test(URL.parse(address)?.protocol ?? '');
}

/** Joins with exactly one slash. */
export function joinUrl(base: string, path: string): string {
  return `${base.replace(/\/+$/, '')}/${path.replace(/^\/+/, '')}`;
}
