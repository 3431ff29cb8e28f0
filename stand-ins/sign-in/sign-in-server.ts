/*
 * Plays an OAuth sign-in from the first request to the tokens. An authorisation request that
 * passes the rules is stored under a random id, the consent link trades that id for a code, and
 * the token path trades the code for an access and a refresh token. The stored parameters travel
 * along in one map, so the last step can compare against the first. The public fields can be
 * changed while the server runs and take effect from the next answer.
 */
import { createHash, randomUUID } from 'node:crypto';
import { SECOND, WEEK } from '@corvantile/corv-shared/common/consts/time';
import type { Site, SiteRequest } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';
import { accountPage, completePage, consentPage, signedOutPage } from './sign-in-pages';
import { Tokens } from './tokens';

/** The one user of the deployment. */
export const PLAYER = { uid: 'player-1', login: 'Stand-in Player', email: 'player@corvantile.example' };

export const TOKEN_PATH = '/oauth2/token';

const CLIENT_ID = 'stand-in-desktop';
const AUDIENCE = 'stand-in-api';
/**
 * Accepts localhost on port 8089 or on 17781 to 17789, or the app's own scheme. Both ends are
 * anchored, so port 17780 or an added query is refused.
 */
const REDIRECT_URIS = /^(http:\/\/localhost:(8089|1778[1-9])\/oauth\/callback|corvantile-ow:\/\/auth)$/;

/** What each parameter of an authorisation request must be. */
const AUTHORISATION_RULES = {
  client_id: new RegExp(`^${CLIENT_ID}$`),
  audience: new RegExp(`^${AUDIENCE}$`),
  response_type: /^code$/,
  redirect_uri: REDIRECT_URIS,
  code_challenge_method: /^S256$/,
  code_challenge: /^[\w-]{43}$/,
  scope: /\boffline\b/,
  state: /^[\w-]{16,}$/,
};

const refusal = (error: string) => Response.json({ error }, { status: 400 });

/** The OAuth server with PKCE, and the pages of the sign-in site. Codes and refresh tokens are good for one use. */
export class SignInServer {
  readonly tokens = new Tokens();
  /** How long the access tokens live that are issued from now on. */
  tokenLifeMs = WEEK;
  /** Answers hold no more than the standard demands, and a refresh token is good for many uses. */
  isTerse = false;
  /** Authorisation requests, by the id in their consent page and by the code given for them. */
  readonly #requests = new Map<string, URLSearchParams>();

  private constructor(readonly site: Site) {
    site.route('/oauth2/auth', ({ url }) => this.#askConsent(url.searchParams));
    site.route('/consent/*', ({ url }) => this.#takeConsent(url.pathname));
    site.route(TOKEN_PATH, (request) => this.#grant(request));
    site.route('/desktop/sign-in-complete', completePage);
    site.route('/desktop/sign-out', signedOutPage);
    // The visit spends the srep token, so loading the same address a second time shows the text
    // for someone not signed in.
    site.route('/account', ({ url }) =>
      accountPage(this.tokens.spend('redirect', url.searchParams.get('srep'))),
    );
  }

  static async start(context: StandInContext): Promise<SignInServer> {
    const site = await context.openSite();
    // The site has to be open before this step, because its origin is part of the values. They are
    // written into the caller's own env object.
    Object.assign(context.env, {
      AUTH_API_URL: site.origin,
      AUTH_WEB_URL: site.origin,
      AUTH_CLIENT_ID: CLIENT_ID,
      AUTH_AUDIENCE: AUDIENCE,
      ITERABLE_JWT_PRIVATE_KEY: randomUUID(),
    });
    return new SignInServer(site);
  }

  #askConsent(request: URLSearchParams): Response {
    // A missing parameter is tested as empty text, which none of the rules accepts, so absent and
    // malformed values fail alike. The answer names the first broken one in the order of the
    // table.
    const broken = Object.entries(AUTHORISATION_RULES).find(
      ([name, rule]) => !rule.test(request.get(name) ?? ''),
    );
    if (broken) return refusal(`invalid ${broken[0]}`);
    const id = randomUUID();
    this.#requests.set(id, request);
    return consentPage(PLAYER.login, `/consent/allow/${id}`, `/consent/decline/${id}`);
  }

  #takeConsent(path: string): Response {
    // The path /consent/allow/abc splits into an empty part, consent, allow and abc; the first two
    // are skipped. Whatever is not allow counts as declining.
    const [, , choice, id = ''] = path.split('/');
    const request = this.#requests.get(id);
    if (!request) return refusal('unknown request');
    const answer = new URLSearchParams({ state: request.get('state') ?? '' });
    if (choice === 'allow') {
      const code = this.tokens.issue('code');
      // From here the request can be found by its code too, which lets #spendCode compare the
      // redirect address and the challenge. The entry under the consent id stays, so answering the
      // same page again gives a fresh code.
      this.#requests.set(code, request);
      answer.set('code', code);
      if (!this.isTerse) answer.set('scope', request.get('scope') ?? '');
    } else {
      answer.set('error', 'access_denied');
    }
    return Response.redirect(`${request.get('redirect_uri')}?${answer}`);
  }

  #grant({ method, headers, body }: SiteRequest): Response {
    // The header is compared as a whole, so a content type with a charset added is refused.
    if (method !== 'POST' || headers['content-type'] !== 'application/x-www-form-urlencoded') {
      return refusal('invalid_request');
    }
    const form = new URLSearchParams(body.toString());
    if (form.get('client_id') !== CLIENT_ID) return refusal('invalid_client');
    const isRefresh = form.get('grant_type') === 'refresh_token';
    const isGranted = isRefresh
      ? this.#takeRefreshToken(form.get('refresh_token'))
      : form.get('grant_type') === 'authorization_code' && this.#spendCode(form);
    if (!isGranted) return refusal('invalid_grant');
    // Fields that are undefined vanish from the JSON. A terse refresh therefore names no new
    // refresh token, and the client has to keep the one it has. The lifetime is converted from
    // milliseconds to seconds: 90000 becomes 90.
    return Response.json({
      access_token: this.tokens.issue('access'),
      refresh_token: this.isTerse && isRefresh ? undefined : this.tokens.issue('refresh'),
      expires_in: this.tokenLifeMs / SECOND,
      scope: this.isTerse ? undefined : 'core.* game.* offline',
      token_type: 'bearer',
    });
  }

  /**
   * Has to agree with what #grant answers: where no successor is sent, the token is only checked
   * and stays usable; otherwise it is spent and its successor takes over.
   */
  #takeRefreshToken(token: string | null): boolean {
    return this.isTerse ? this.tokens.isValid('refresh', token) : this.tokens.spend('refresh', token);
  }

  #spendCode(form: URLSearchParams): boolean {
    // A consent id finds a request here as well, but it is no token of the kind code, so spend
    // refuses it below.
    const request = this.#requests.get(form.get('code') ?? '');
    const verifier = form.get('code_verifier');
    if (!request || !verifier) return false;
    // Recorded before the checks, so the verifier counts as a secret even when the exchange fails.
    this.tokens.secrets.add(verifier);
    // The code is spent first, so an attempt with a wrong redirect address or verifier uses it up
    // too. The challenge sent at the start must equal the SHA-256 digest of the verifier in
    // base64url.
    return (
      this.tokens.spend('code', form.get('code')) &&
      form.get('redirect_uri') === request.get('redirect_uri') &&
      createHash('sha256').update(verifier).digest('base64url') === request.get('code_challenge')
    );
  }
}
