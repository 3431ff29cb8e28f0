import type { Nullable } from '../types/lang';

export type PathParams = Readonly<Record<string, Nullable<string | number | boolean>>>;

const PARAMETER = /^:(\w+)(?:\([^)]+\))?\??$/;

/**
 * Fills a route template. A parameter without a value disappears with its slash, required or not.
 * Values go in as they are: callers encode what needs it.
 */
export function generatePath(template: string, params: PathParams = {}): string {
  const valueOf = (name: string) => (Object.hasOwn(params, name) ? String(params[name] ?? '') : '');
  const segments = template.replace(/([^/])\*$/, '$1/*').split(/\/+/);
  const filled = segments.map((segment, index) => {
    if (segment === '*' && index === segments.length - 1) return valueOf('*');
    const name = PARAMETER.exec(segment)?.[1];
    return name ? valueOf(name) : segment.replace(/\?$/, '');
  });
  return (template.startsWith('/') ? '/' : '') + filled.filter(Boolean).join('/');
}

export function generateLowerCasePath(template: string, params?: PathParams): string {
  return generatePath(template, params).toLowerCase();
}
