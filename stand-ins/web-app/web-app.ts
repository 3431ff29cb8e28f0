import { readFile } from 'node:fs/promises';
import { basename, extname, join } from 'node:path';
import { html, jsonBody } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';

const CONTENT_TYPES: Record<string, string> = { '.js': 'text/javascript', '.css': 'text/css' };

/** `/<name>.html` is that page, `/<game>/overlay/…` the overlay, every other path the app itself. */
function pageNameOf(path: string): string {
  if (path.endsWith('.html')) return basename(path);
  return path.split('/')[2] === 'overlay' ? 'overlay.html' : 'index.html';
}

type Commands = Record<string, (...args: never[]) => unknown>;

/** Serves the built pages as `APP_ORIGIN`. */
export async function startWebApp(context: StandInContext, builtPages: string) {
  const site = await context.openSite();
  const page = async (name: string) => html(await readFile(join(builtPages, name), 'utf8'));
  const commands: Commands = {};
  context.env.APP_ORIGIN = site.origin;
  context.env.SUPPORT_URL = site.origin;

  site.route('/assets/*', async ({ url }) => {
    const content = await readFile(join(builtPages, 'assets', basename(url.pathname)));
    return new Response(content, { headers: { 'content-type': CONTENT_TYPES[extname(url.pathname)] ?? '' } });
  });
  // Lets a person play the platform from a panel. Other sites in their browser must not.
  site.route('/desk', async (request) => {
    if (request.headers.origin !== site.origin) return new Response('Forbidden', { status: 403 });
    const { command, args } = jsonBody<{ command: string; args: unknown[] }>(request);
    const own = Object.hasOwn(commands, command) && commands[command];
    return Response.json({
      result: await (own ? own(...(args as never[])) : context.desk.call(command, ...args)),
    });
  });
  site.route('/addresses.json', () =>
    Response.json({
      account: context.env.ACCOUNT_GQL_HTTP_URL,
      notifications: context.env.NOTIFICATION_GQL_HTTP_URL,
      signInSite: context.env.AUTH_WEB_URL,
    }),
  );
  site.route('*', ({ url }) => page(pageNameOf(url.pathname)));
  return {
    site,
    /** Commands for the panels that a stand-in carries out itself, in place of the app. */
    offer: (more: Commands) => void Object.assign(commands, more),
  };
}
