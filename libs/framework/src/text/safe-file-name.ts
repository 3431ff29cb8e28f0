// oxlint-disable-next-line no-control-regex
const FORBIDDEN = /[<>:"/\\|?*\u0000-\u001f]/g;

/** Turns outside text into one path segment that stays in its folder. */
export function toSafeFileName(text: string, fallback = 'game'): string {
  const name = text.replace(FORBIDDEN, '_').trim();
  return name === '.' || name === '..' ? '_'.repeat(name.length) : name || fallback;
}
