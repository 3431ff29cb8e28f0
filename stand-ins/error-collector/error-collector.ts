import type { StandInContext } from '../kit/stand-in-context';

export interface CollectedReport {
  message?: string;
  level?: string;
  tags?: Record<string, unknown>;
  contexts?: Record<string, Record<string, unknown> | undefined>;
  extra?: Record<string, unknown>;
  user?: { id?: string };
  platform?: string;
  sdk?: { name?: string; version?: string };
}

const ENVELOPES = '/api/1/envelope/';

/** The service's public format wants these of every event. */
const isComplete = ({ platform, sdk }: CollectedReport) => Boolean(platform && sdk?.name && sdk.version);

/** Takes the error reports of packaged builds, and drops incomplete ones without a word. */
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
      .map(([, , item = '{}']) => JSON.parse(item) as CollectedReport)
      .filter(isComplete);
  return { site, reports };
}
