import { basename } from 'node:path';
import { serveBuiltPages } from '../kit/built-pages';
import { jsonBody } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';

/** `/<name>.html` is that page, `/<game>/overlay/…` the overlay, every other path the app itself. */
function pageNameOf(path: string): string {
  if (path.endsWith('.html')) return basename(path);
  return path.split('/')[2] === 'overlay' ? 'overlay.html' : 'index.html';
}

type Commands = Record<string, (...args: never[]) => unknown>;

/** Serves the built pages as `APP_ORIGIN`. */
export async function startWebApp(context: StandInContext, builtPages: string) {
  const site = await context.openSite();
  // Only `npm start` offers a tour.
  const commands: Commands = { 'tour.state': () => null };
  context.env.APP_ORIGIN = site.origin;
  context.env.SUPPORT_URL = site.origin;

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
      cdn: context.env.CDN_URL,
      signInSite: context.env.AUTH_WEB_URL,
    }),
  );
  serveBuiltPages(site, builtPages, pageNameOf);
  return {
    site,
    /** Commands for the panels that a stand-in carries out itself, in place of the app. */
    offer: (more: Commands) => void Object.assign(commands, more),
  };
}
