import type { SiteRequest } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';

export interface CollectedEvent {
  event: string;
  properties: Record<string, unknown>;
}

const PROJECT_TOKEN = 'stand-in-analytics';

/** The analytics service. It keeps what it accepted, repeats included. */
export async function startAnalyticsCollector(context: StandInContext) {
  const site = await context.openSite();
  const collected: CollectedEvent[] = [];
  const profileChanges: Record<string, unknown>[] = [];
  Object.assign(context.env, { MIXPANEL_URL: site.origin, MIXPANEL_TOKEN: PROJECT_TOKEN });

  site.route('/track', (request) => accept(request, collected, ({ properties }) => properties.token));
  site.route('/engage', (request) => accept(request, profileChanges, ({ $token }) => $token));

  /** All, or those of one name. */
  const events = (name?: string) => collected.filter(({ event }) => name === undefined || event === name);
  return { site, events, profileChanges };
}

/** A request holds one record or a list, as base64 in `data` of its query or of the form that it sends. */
export function recordsOf<Item = CollectedEvent>({ url, body }: SiteRequest): Item[] {
  const data = url.searchParams.get('data') ?? new URLSearchParams(body.toString()).get('data') ?? '';
  return [JSON.parse(Buffer.from(data, 'base64').toString())].flat() as Item[];
}

function accept<Item>(request: SiteRequest, kept: Item[], tokenOf: (item: Item) => unknown): Response {
  const items = recordsOf<Item>(request);
  if (items.some((item) => tokenOf(item) !== PROJECT_TOKEN)) return new Response('0');
  kept.push(...items);
  return new Response('1');
}
