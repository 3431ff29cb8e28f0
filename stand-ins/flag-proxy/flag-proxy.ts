/*
 * Answers the app's requests for feature flags from a map that the caller may change while the
 * site runs. Each request builds the list of toggles anew and hashes it, so a changed flag gives a
 * new ETag, while a client that already holds the same list gets a 304 without a body. The address
 * and the key reach the app through `context.env`.
 */
import { createHash } from 'node:crypto';
import { FeatureKey } from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import type { StandInContext } from '../kit/stand-in-context';

export interface Flag {
  enabled?: boolean;
  variant?: { name: string; payload?: { type: string; value: string } };
  /** Listed only once the client's context names a user. */
  needsUser?: boolean;
}

export const FLAGS_PATH = '/api/frontend';
const CLIENT_KEY = 'stand-in-flags';

/** The frontend API of the feature-flag service. Change `flags`, and the app sees it at its next request. */
export async function startFlagProxy(context: StandInContext) {
  const site = await context.openSite();
  const flags = new Map<FeatureKey, Flag>([
    [FeatureKey.AdProvider, { variant: { name: 'house', payload: { type: 'json', value: '{"slots":1}' } } }],
    [FeatureKey.HighlightsInstreamAd, { needsUser: true }],
  ]);

  const address = site.route(FLAGS_PATH, ({ url, headers }) => {
    if (headers.authorization !== CLIENT_KEY) return new Response(null, { status: 401 });
    // A flag counts as on unless it says otherwise: `{ needsUser: true }` is listed as enabled,
    // with the variant `disabled`. To switch one off, set `enabled` to false or delete it from the
    // map.
    const toggles = [...flags]
      .filter(([, { needsUser }]) => !needsUser || url.searchParams.has('userId'))
      .map(([name, { enabled = true, variant = { name: 'disabled' } }]) => ({ name, enabled, variant }));
    const etag = createHash('sha1').update(JSON.stringify(toggles)).digest('hex');
    return headers['if-none-match'] === etag
      ? new Response(null, { status: 304 })
      : Response.json({ toggles }, { headers: { etag } });
  });
  site.route(`${FLAGS_PATH}/client/metrics`, () => new Response(null, { status: 202 }));
  Object.assign(context.env, {
    UNLEASH_URL: address,
    UNLEASH_CLIENT_KEY: CLIENT_KEY,
    UNLEASH_APP_NAME: 'default',
    UNLEASH_ENVIRONMENT: 'stand-ins',
  });
  return { site, flags };
}
