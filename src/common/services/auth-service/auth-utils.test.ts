import { createHash } from 'node:crypto';
import { onlineBed } from '@corvantile/testing/online-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testEnv } from '@corvantile/testing/test-env';
import { expect, test } from 'vitest';
import { fromBase64Url } from '../../utils/encoding';
import {
  generateAuthUrl,
  generateSignOutUrl,
  getErrorMessage,
  getReturnPathFromState,
  processFinishAuthUrl,
  validateTokenResponse,
} from './auth-utils';
import { HttpConnector } from './http-connector';

/**
 * Only the client id and the audience are chosen here. The other configured values in the expected
 * addresses, such as theme lol and language en, come from testEnv itself.
 */
const config = testEnv({ AUTH_CLIENT_ID: 'client', AUTH_AUDIENCE: 'api' }).getConfig();

test('the authorisation address is sorted, strictly encoded, and bound to its verifier', () => {
  const [url, verifier, state] = generateAuthUrl(
    8089,
    { game: 'tft', lang: 'de', returnPath: '/tft/ü' },
    config,
  );
  // The challenge is the SHA-256 of the verifier's text, not of the bytes that the text encodes. A
  // server computes the same from the code_verifier it gets later.
  const challenge = createHash('sha256').update(verifier).digest('base64url');

  // The names stand in alphabetical order, and prompt is absent because the scope asks for
  // offline, not offline_access.
  expect(url).toBe(
    `https://api.example/oauth2/auth?audience=api&client_id=client&code_challenge=${challenge}` +
      '&code_challenge_method=S256&lang=de&platform=Overwolf' +
      '&redirect_uri=http%3A%2F%2Flocalhost%3A8089%2Foauth%2Fcallback&response_type=code' +
      `&scope=core.%2A%20game.%2A%20offline&state=${state}&theme=tft&version=N%2FA`,
  );
  // 64 bytes are 512 bits, and at 6 bits a character base64url needs 86 characters without
  // padding.
  expect(verifier).toMatch(/^[\w-]{86}$/);
  // The state is plain JSON in base64url, so the order of its keys matters to this pattern, and
  // only the noise differs between runs. The ü proves that text beyond ASCII survives.
  expect(fromBase64Url(state)).toMatch(
    /^\{"noise":"[\da-f-]{36}","theme":"tft","lang":"de","features":\["oauth2_confirmation"\],"returnPath":"\/tft\/ü"\}$/,
  );
  expect(getReturnPathFromState(state)).toBe('/tft/ü');
});

test('without a port or options: the URL scheme, the configured look and no return path', () => {
  // A null kind stays in the query as a bare name, whereas an undefined one would be dropped. The
  // empty return path leaves no key in the state.
  const [url, , state] = generateAuthUrl(0, { kind: null, returnPath: '' }, config);

  expect(url).toMatch(/&kind&lang=en&.*redirect_uri=corvantile-ow%3A%2F%2Fauth&.*theme=lol/);
  expect([state, undefined, 'garbage'].map(getReturnPathFromState)).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  expect(generateSignOutUrl(config)).toBe('https://account.example/desktop/sign-out?lang=en&theme=lol');
});

// Code and state must both be there and not be empty. An empty scope is left out of the answer,
// and a plus sign is read as a space.
test.each([
  ['?code=c&state=s&scope=core.%2A+offline', { code: 'c', state: 's', scope: 'core.* offline' }],
  ['?code=c&state=s&scope=', { code: 'c', state: 's' }],
  ['?code=&state=s&scope=x', null],
  ['?error=access_denied&state=s', null],
  ['', null],
])('the callback "%s"', (query, answer) => {
  expect(processFinishAuthUrl(new URL(`corvantile-ow://auth${query}`))).toEqual(answer);
});

test('a token answer needs all five fields, of which two may be known, and keeps no others', () => {
  const answer = { access_token: 'a', refresh_token: 'r', expires_in: 1, scope: 's', token_type: 't' };

  const known = { refresh_token: 'old', scope: 'asked' };

  expect(validateTokenResponse({ ...answer, id_token: 'i' }, known)).toEqual(answer);
  // Each field in turn becomes 0, which counts as missing. With nothing known to stand in for it,
  // the whole answer is refused.
  for (const name of Object.keys(answer))
    expect(validateTokenResponse({ ...answer, [name]: 0 }, {})).toBeNull();
  // Null and the empty string count as left out, so the known values take their place.
  expect(validateTokenResponse({ ...answer, refresh_token: null, scope: '' }, known)).toEqual({
    ...answer,
    ...known,
  });
  expect(validateTokenResponse(null, known)).toBeNull();

  expect(
    validateTokenResponse({ ...answer, refresh_token: undefined, expires_in: undefined }, {}),
  ).toBeNull();
  expect(loggedText()).toContain("the sign-in server's answer lacks refresh_token, expires_in\n");
});

test.each([
  [new Error('thrown'), 'thrown'],
  [{ error: 'invalid_grant' }, 'invalid_grant'],
  [{ status: 1 }, '{"status":1}'],
  [null, 'null'],
])('the message of %j', (error, message) => expect(getErrorMessage(error)).toBe(message));

// The code follows the HTTP status unless the body says invalid_grant, while the logged reason
// follows the body alone; the first two rows keep them apart by making the two disagree. A body
// that is not JSON logs no reason, so the pattern finds nothing.
test.each([
  [404, '[{"code":500}]', 'NO_RESOURCE_FOUND', 'Internal error'],
  [500, '[{"code":404}]', 'INTERNAL_ERROR', 'Resource not found'],
  [400, '{"error":"invalid_grant"}', 'BAD_REQUEST', 'invalid_grant'],
  [
    401,
    '{"error":"invalid_client","error_description":"no such client"}',
    'INTERNAL_ERROR',
    'invalid_client (no such client)',
  ],
  [500, '{}', 'INTERNAL_ERROR', 'Unknown error'],
  [500, '<html>', 'INTERNAL_ERROR', undefined],
])('an answer %i with %s fails with %s', async (status, body, code, reason) => {
  const { clock, standIns } = await onlineBed();
  const address = standIns.signIn.site.route('/failing', () => new Response(body, { status }));

  await expect(new HttpConnector(clock, address).sendUrlFormRequest('POST')).rejects.toBe(code);
  expect(/Reason:(.*) for url/.exec(loggedText())?.[1]).toBe(reason);
});

test('a refresh token or code that the sign-in server quotes stays out of the log', async () => {
  const { clock, standIns } = await onlineBed();
  const address = standIns.signIn.site.route('/failing', ({ body }) => {
    const form = new URLSearchParams(body.toString());
    const error_description = `cannot look up ${form.get('refresh_token')} and ${form.get('code')} of ${body}`;
    return Response.json({ error: 'server_error', error_description }, { status: 500 });
  });

  // The token goes out as rt%2B1%2F%21%3D, so its sent and its decoded spelling differ and both
  // have to be masked. The grant type keeps its value, since masking goes by the secret values and
  // not by the word refresh_token.
  const form = { grant_type: 'refresh_token', refresh_token: 'rt+1/!=', code: 'c-2', scope: '' };
  await expect(new HttpConnector(clock, address).sendUrlFormRequest('POST', '', form)).rejects.toBeDefined();
  const quoted = 'code=***&grant_type=refresh_token&refresh_token=***';
  expect(loggedText()).toContain(`server_error (cannot look up *** and *** of ${quoted}`);
});
