import { readFile } from 'node:fs/promises';
import { basename, extname, join } from 'node:path';
import { html, type Site } from './site';

const CONTENT_TYPES: Record<string, string> = { '.js': 'text/javascript', '.css': 'text/css' };

/** Serves a folder of bundled pages. It answers every path, so it comes after the site's other routes. */
export function serveBuiltPages(site: Site, folder: string, pageNameOf: (path: string) => string): void {
  site.route('/assets/*', async ({ url }) => {
    const content = await readFile(join(folder, 'assets', basename(url.pathname)));
    return new Response(content, { headers: { 'content-type': CONTENT_TYPES[extname(url.pathname)] ?? '' } });
  });
  site.route('*', async ({ url }) => html(await readFile(join(folder, pageNameOf(url.pathname)), 'utf8')));
}
