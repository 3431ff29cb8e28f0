/*
 * Runs an OpenID provider on a loopback port for the length of one test, and returns the settings
 * that point an app at it with a lookup of a token's owner. The HTTP server listens first, because
 * the provider needs the final origin, port included, as its issuer; only then are requests passed
 * to it.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { LOCAL_OAUTH_PORTS } from '@corvantile/common/services/auth-service/auth-settings';
import { SECOND, WEEK } from '@corvantile/corv-shared/common/consts/time';
import Provider from 'oidc-provider';
import { onTestFinished, vi } from 'vitest';

const CLIENT_ID = 'desktop';

/** A sign-in server by others, set up as the README asks an operator to, and otherwise as it comes. */
export async function startOpenIdServer() {
  const server = createServer();
  // Port 0 lets the system pick a free one, so servers of parallel tests don't collide.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => {
    server.close();
    // Closing alone would leave connections that are still busy open.
    server.closeAllConnections();
  });
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const callbacks = LOCAL_OAUTH_PORTS.map((port) => `http://localhost:${port}/oauth/callback`);
  // It advises operators at length.
  for (const level of ['info', 'warn'] as const) {
    const advice = vi.spyOn(console, level).mockReturnValue();
    onTestFinished(() => advice.mockRestore());
  }
  // Lifetimes count in seconds: a week is 604800.
  const provider = new Provider(origin, {
    clients: [
      {
        client_id: CLIENT_ID,
        application_type: 'native',
        token_endpoint_auth_method: 'none',
        grant_types: ['authorization_code', 'refresh_token'],
        redirect_uris: [...callbacks, 'corvantile-ow://auth'],
      },
    ],
    routes: { authorization: '/oauth2/auth', token: '/oauth2/token' },
    ttl: { AccessToken: WEEK / SECOND },
  });
  const answer = provider.callback();
  server.on('request', (request, response) => {
    // A prefix match, so an address with a query is redirected too, though its query is dropped.
    if (!request.url?.startsWith('/desktop/sign-out')) return void answer(request, response);
    response.writeHead(303, { location: '/session/end' }).end();
  });
  return {
    deployment: {
      AUTH_API_URL: origin,
      AUTH_WEB_URL: origin,
      AUTH_CLIENT_ID: CLIENT_ID,
      AUTH_AUDIENCE: undefined,
      AUTH_SCOPE: 'openid offline_access',
    },
    /** Undefined for a token that is no good. */
    async ownerOf(accessToken: string | undefined): Promise<unknown> {
      const headers = { authorization: `Bearer ${accessToken}` };
      // A refusal is JSON without a subject, hence undefined.
      return ((await (await fetch(`${origin}/me`, { headers })).json()) as { sub?: unknown }).sub;
    },
  };
}
