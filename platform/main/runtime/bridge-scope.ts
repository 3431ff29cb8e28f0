/** The documents that get a window's bridge script: those of these web origins and below these `file:` folders. */
export type BridgeScope = readonly string[];

/** Also runs in pages, as source text, so it uses nothing outside itself. */
export function isInScope(address: string, scope: BridgeScope): boolean {
  try {
    const url = new URL(address);
    return scope.some((place) => {
      const own = new URL(place);
      if (own.protocol !== url.protocol || own.host !== url.host) return false;
      if (own.protocol !== 'file:') return /^https?:$/.test(own.protocol);
      // Node and the browser escape different characters, and the browser writes a drive's letter in capitals.
      const [path = '', folder = ''] = [url, own].map(({ pathname }) =>
        decodeURIComponent(pathname).replace(/^\/[a-z]:/, (drive) => drive.toUpperCase()),
      );
      return path.startsWith(folder.replace(/\/?$/, '/')) && !/[\\/]\.\.[\\/]/.test(path);
    });
  } catch {
    return false;
  }
}
