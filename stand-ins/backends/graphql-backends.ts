import { randomUUID } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { toDisposable } from '@corvantile/framework/disposable';
import {
  buildSchema,
  defaultFieldResolver,
  graphql,
  GraphQLError,
  type GraphQLFieldResolver,
  type GraphQLSchema,
} from 'graphql';
import { answerWithFault, type Fault, type Site, type SiteRequest } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';
import type { Tokens } from '../sign-in/tokens';
import { readOperation } from './read-operation';

export interface Caller {
  isSignedIn: boolean;
}

/** By root field. Query and mutation share the table, and a nested field may be a function too. */
export type Resolvers = Record<string, (args: never, caller: Caller) => unknown>;

/** By the name of its file in `schema/`. */
const BACKENDS = {
  account: { envKey: 'ACCOUNT_GQL_HTTP_URL', path: '/account' },
  notifications: { envKey: 'NOTIFICATION_GQL_HTTP_URL', path: '/notifications' },
  'lol-static': { envKey: 'LOL_GQL_STATIC_HTTP_URL', path: '/lol/static' },
  'lol-dynamic': { envKey: 'LOL_GQL_DYNAMIC_HTTP_URL', path: '/lol/dynamic' },
  'lol-highlights': { envKey: 'HIGHLIGHTS_GQL_HTTP_URL', path: '/lol/highlights' },
  'tft-static': { envKey: 'TFT_GQL_STATIC_HTTP_URL', path: '/tft/static' },
  'tft-dynamic': { envKey: 'TFT_GQL_DYNAMIC_HTTP_URL', path: '/tft/dynamic' },
};
export type Backend = keyof typeof BACKENDS;

type Path = readonly (string | number)[];

const OPEN_TO_PAGES = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': 'authorization, content-type',
};

const schemas = new Map<Backend, GraphQLSchema>();

/** The project's schema, with the few fields that only the stand-in web app asks for. */
export function schemaOf(backend: Backend): GraphQLSchema {
  const known = schemas.get(backend);
  if (known) return known;
  const text = ['../../schema', 'web-app-fields']
    .map((folder) => join(import.meta.dirname, folder, `${backend}.graphql`))
    .filter((file) => existsSync(file))
    .map((file) => readFileSync(file, 'utf8'));
  const schema = buildSchema(text.join('\n'));
  schemas.set(backend, schema);
  return schema;
}

export const operationNameOf = ({ headers }: SiteRequest) => String(headers['x-corv-proxy-gql-ops-name']);

export function requireSignIn({ isSignedIn }: Caller): void {
  if (!isSignedIn) throw new Error('FORBIDDEN');
}

/** Every GraphQL endpoint of the deployment. Each executes what it is sent against its own schema. */
export class GraphqlBackends {
  readonly #roots = new Map<Backend, Resolvers>();
  readonly #faults = new Map<string, Fault>();
  #stumbledOver: Set<string> | undefined;
  /** Names or aliases of fields that end in an error, so that an answer of status 200 has null in their place. */
  readonly failingFields = new Set<string>();
  /** The code of such errors. Not every server gives one. */
  errorCode: string | undefined;
  /** Every list of an answer then begins with null, as where a backend could not make its first member. */
  hasGapsInLists = false;

  private constructor(
    readonly site: Site,
    private readonly tokens: Tokens,
  ) {}

  static async start(context: StandInContext, tokens: Tokens): Promise<GraphqlBackends> {
    const backends = new GraphqlBackends(await context.openSite(), tokens);
    for (const backend of Object.keys(BACKENDS) as Backend[]) {
      const { envKey, path } = BACKENDS[backend];
      context.env[envKey] = backends.site.route(path, (request, raw) =>
        answerWithFault(backends.#faultOf(operationNameOf(request)), raw, () =>
          backends.#execute(backend, request),
        ),
      );
    }
    return backends;
  }

  /** Adds root fields, or replaces those of the same name. */
  resolve(backend: Backend, resolvers: Resolvers): void {
    this.#roots.set(backend, { ...this.#roots.get(backend), ...resolvers });
  }

  /** For one operation, until `behave` is called. `site.misbehave` hits a whole backend. */
  misbehave(operationName: string, fault: Fault): void {
    this.#faults.set(operationName, fault);
  }

  /** For one operation, or for all. */
  behave(operationName?: string): void {
    if (operationName) this.#faults.delete(operationName);
    else this.#faults.clear();
  }

  /** Refuses the next request for each operation, until the result is disposed. */
  stumble(): Disposable {
    this.#stumbledOver = new Set();
    return toDisposable(() => (this.#stumbledOver = undefined));
  }

  /** Holds back the answers to an operation, and gives the function that lets them go. */
  hold(operationName: string): () => void {
    const { promise, resolve } = Promise.withResolvers<void>();
    this.misbehave(operationName, { lateUntil: promise });
    return resolve;
  }

  /** The requests that the app made for an operation, held and failed ones included. */
  requests(operationName: string): SiteRequest[] {
    return this.site.requests().filter((request) => operationNameOf(request) === operationName);
  }

  #faultOf(operationName: string): Fault | undefined {
    if (!this.#stumbledOver || this.#stumbledOver.has(operationName)) return this.#faults.get(operationName);
    this.#stumbledOver.add(operationName);
    return 'refuse';
  }

  readonly #resolveField: GraphQLFieldResolver<unknown, unknown> = (source, args, caller, info) => {
    if (!this.failingFields.has(info.fieldName) && !this.failingFields.has(String(info.path.key)))
      return defaultFieldResolver(source, args, caller, info);
    throw this.#failure();
  };

  #failure(path?: Path): GraphQLError {
    return new GraphQLError('the database is down', { path, extensions: { code: this.errorCode } });
  }

  #withGapsInLists(value: unknown, path: Path, errors: GraphQLError[]): unknown {
    const walk = (part: unknown, name: string | number) =>
      this.#withGapsInLists(part, [...path, name], errors);
    if (Array.isArray(value)) {
      errors.push(this.#failure([...path, 0]));
      return [null, ...value.map((member, index) => walk(member, index + 1))];
    }
    if (typeof value !== 'object' || value === null) return value;
    return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, walk(part, name)]));
  }

  async #execute(backend: Backend, request: SiteRequest): Promise<Response> {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: OPEN_TO_PAGES });
    const { query, variables } = await readOperation(request);
    const result = await graphql({
      schema: schemaOf(backend),
      source: query,
      variableValues: variables,
      rootValue: this.#roots.get(backend),
      fieldResolver: this.#resolveField,
      contextValue: {
        isSignedIn: this.tokens.isValid('access', request.headers.authorization),
      } satisfies Caller,
    });
    const headers = { ...OPEN_TO_PAGES, 'x-request-id': randomUUID() };
    const errors = [...(result.errors ?? [])];
    const data = this.hasGapsInLists ? this.#withGapsInLists(result.data, [], errors) : result.data;
    const answer = errors.length > 0 ? { data, errors } : { data };
    return Response.json(answer, { status: 'data' in result ? 200 : 400, headers });
  }
}
