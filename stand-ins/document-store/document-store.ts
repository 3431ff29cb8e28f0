/*
 * Plays a hosted document store in two halves: an HTTP site that turns a custom token into a
 * session, and a gRPC server that reports documents. Both check against the same `tokens` under
 * the name `documents`. A client gets its token from `connectionDetails`, trades it at the site
 * for an ID token, and shows that one when it opens a watch.
 */
import { jsonBody } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';
import { PLAYER } from '../sign-in/sign-in-server';
import type { Tokens } from '../sign-in/tokens';
import { WatchServer } from './watch-server';

export type DocumentStore = Awaited<ReturnType<typeof startDocumentStore>>;

/**
 * Shared by `write` and `connectionDetails`, so the document a client is told of is the one that
 * gets written.
 */
const PLACE = { project_id: 'stand-in', database_id: 'delivery', collection_id: 'streams' };
const ACCOUNTS = '/identitytoolkit.googleapis.com/v1/accounts';
const SESSION_SECONDS = 24 * 3600;

const encode = (part: object, encoding: BufferEncoding) =>
  Buffer.from(JSON.stringify(part)).toString(encoding);

/** The realtime document store: `site` signs its clients in, `watches` reports the documents to them. */
export async function startDocumentStore(context: StandInContext, tokens: Tokens) {
  const site = await context.openSite();
  // An ID token has three parts joined by dots, and `newSession` puts the issued token last: of
  // `Bearer a.b.c` only `c` is checked.
  const isSignedIn = (authorization: string) => tokens.isValid('documents', authorization.split('.').at(-1));
  const watches = context.owned.use(await WatchServer.start(isSignedIn));
  const apiKey = tokens.issue('documents');
  Object.assign(context.env, { DOCUMENT_STORE_AUTH_URL: site.origin, DOCUMENT_STORE_URL: watches.origin });

  site.route(`${ACCOUNTS}:signInWithCustomToken`, (request) =>
    tokens.isValid('documents', jsonBody<{ token: string }>(request).token)
      ? Response.json(newSession(tokens))
      : Response.json({ error: { message: 'INVALID_CUSTOM_TOKEN' } }, { status: 400 }),
  );
  site.route(`${ACCOUNTS}:lookup`, () => Response.json({ users: [{ localId: PLAYER.uid }] }));

  return {
    site,
    watches,
    // Replaces the whole document; a field missing from `values` is gone afterwards.
    write(documentId: string, values: Record<string, number>): void {
      const { project_id, database_id, collection_id } = PLACE;
      watches.write(
        `projects/${project_id}/databases/${database_id}/documents/${collection_id}/${documentId}`,
        values,
      );
    },
    /** What a backend hands out so that a client can watch the document. */
    connectionDetails(document_id: string, web_api_key = apiKey): string {
      // Each call issues a new `auth_token`, while the default key stays the same.
      const details = encode(
        { ...PLACE, document_id, web_api_key, auth_token: tokens.issue('documents') },
        'base64',
      );
      // The encoded text looks unlike the tokens inside it, so it is registered separately.
      tokens.secrets.add(details);
      return details;
    },
  };
}

function newSession(tokens: Tokens) {
  const iat = Math.floor(Date.now() / 1000);
  const claims = { sub: PLAYER.uid, iat, exp: iat + SESSION_SECONDS };
  return {
    idToken: `${encode({ alg: 'none' }, 'base64url')}.${encode(claims, 'base64url')}.${tokens.issue('documents')}`,
    refreshToken: tokens.issue('documents'),
    expiresIn: String(SESSION_SECONDS),
  };
}
