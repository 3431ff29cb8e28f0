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
 * The guard for every address that comes from outside. Others can do harm: a page that is a file may load from a
 * network share, to whose owner Windows sends the player's login, and the system runs files and other programs.
 */
export function isWebAddress(address: string): boolean {
  return /^https?:$/.test(URL.parse(address)?.protocol ?? '');
}

/** Joins with exactly one slash. */
export function joinUrl(base: string, path: string): string {
  return `${base.replace(/\/+$/, '')}/${path.replace(/^\/+/, '')}`;
}
