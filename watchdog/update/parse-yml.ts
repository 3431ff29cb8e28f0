/** The flat `key: value` lines of the feed and of `app-update.yml`; the last line of a key wins. */
export function parseYml(text: string): Partial<Record<string, string>> {
  const entries = new Map<string, string>();
  for (const line of text.split(/\r?\n/)) {
    const [, key, rest] = /^(\w+):\s*(.*)$/.exec(line.trim()) ?? [];
    if (key === undefined || rest === undefined) continue;
    const [value = ''] = rest.split(' #', 1);
    entries.set(key, value.trim().replace(/^["']|["']$/g, ''));
  }
  return Object.fromEntries(entries);
}
