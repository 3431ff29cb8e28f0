import { randomUUID } from 'node:crypto';
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildSchema, graphql } from 'graphql';
import { jsonBody, type Site, type SiteRequest } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';
import type { Tokens } from '../sign-in/tokens';

export interface Caller {
  isSignedIn: boolean;
}

/** By root field. Query and mutation share the table, and a nested field may be a function too. */
export type Resolvers = Record<string, (args: never, caller: Caller) => unknown>;

interface Operation {
  query: string;
  variables?: Record<string, unknown>;
}

export const BACKEND_PATHS = {
  ACCOUNT_GQL_HTTP_URL: '/account',
  NOTIFICATION_GQL_HTTP_URL: '/notifications',
  LOL_GQL_STATIC_HTTP_URL: '/lol/static',
  LOL_GQL_DYNAMIC_HTTP_URL: '/lol/dynamic',
  HIGHLIGHTS_GQL_HTTP_URL: '/lol/highlights',
  TFT_GQL_STATIC_HTTP_URL: '/tft/static',
  TFT_GQL_DYNAMIC_HTTP_URL: '/tft/dynamic',
};

const OPEN_TO_PAGES = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': 'authorization, content-type',
};

const SCHEMA = buildSchema(
  globSync(['../../schema/*.graphql', '*.graphql'], { cwd: import.meta.dirname })
    .map((file) => readFileSync(join(import.meta.dirname, file), 'utf8'))
    .join('\n'),
);

export function requireSignIn({ isSignedIn }: Caller): void {
  if (!isSignedIn) throw new Error('FORBIDDEN');
}

/** Every GraphQL endpoint of the deployment. Each executes what it is sent against the project's schema. */
export class GraphqlBackends {
  readonly #root: Resolvers = {};

  private constructor(
    readonly site: Site,
    private readonly tokens: Tokens,
  ) {}

  static async start(context: StandInContext, tokens: Tokens): Promise<GraphqlBackends> {
    const backends = new GraphqlBackends(await context.openSite(), tokens);
    for (const [key, path] of Object.entries(BACKEND_PATHS)) {
      context.env[key] = backends.site.route(path, (request) => backends.#execute(request));
    }
    return backends;
  }

  resolve(resolvers: Resolvers): void {
    Object.assign(this.#root, resolvers);
  }

  /** The requests that the app made for an operation. */
  requests(operationName: string): SiteRequest[] {
    return this.site
      .requests()
      .filter(({ headers }) => headers['x-corv-proxy-gql-ops-name'] === operationName);
  }

  async #execute(request: SiteRequest): Promise<Response> {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: OPEN_TO_PAGES });
    const { query, variables } = jsonBody<Operation>(request);
    const result = await graphql({
      schema: SCHEMA,
      source: query,
      variableValues: variables,
      rootValue: this.#root,
      contextValue: {
        isSignedIn: this.tokens.isValid('access', request.headers.authorization),
      } satisfies Caller,
    });
    const headers = { ...OPEN_TO_PAGES, 'x-request-id': randomUUID() };
    return Response.json(result, { status: 'data' in result ? 200 : 400, headers });
  }
}
