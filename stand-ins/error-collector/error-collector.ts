import type { StandInContext } from '../kit/stand-in-context';

export interface CollectedReport {
  message?: string;
  level?: string;
  tags?: Record<string, unknown>;
  contexts?: Record<string, Record<string, unknown> | undefined>;
  extra?: Record<string, unknown>;
  user?: { id?: string };
}

const ENVELOPES = '/api/1/envelope/';

/** Takes the error reports of packaged builds. */
export async function startErrorCollector(context: StandInContext) {
  const site = await context.openSite();
  site.route(ENVELOPES, () => Response.json({}));
  context.env.SENTRY_DSN = `${site.origin.replace('//', '//standin@')}/1`;

  // An envelope is three lines: its own head, the head of its item, the item.
  const reports = (): CollectedReport[] =>
    site
      .requests(ENVELOPES)
      .map(({ body }) => body.toString().split('\n'))
      .filter(([, head]) => head?.includes('"type":"event"'))
      .map(([, , item = '{}']) => JSON.parse(item) as CollectedReport);
  return { site, reports };
}
