import { GQLAPIErrorMessage } from '@corvantile/corv-shared/common/types/error';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { HttpAnswer } from '../../utils/http';
import { codesOf, noteGaps } from './partial-answers';

export interface GqlOutcome<Data> {
  /** `errors` is an answer of status 200 that may hold partial data; `refused` is any other that is no good. */
  kind: 'data' | 'errors' | 'refused' | 'no-answer';
  data: Data | null;
  /** Some servers say so by their status, others inside an answer 200. */
  isTokenRefused?: boolean;
  /** What a log may tell of a failure: never the data or the headers, which can hold credentials. */
  report?: object;
  requestId?: string | null;
  /** The length of the answer's text. */
  length?: number;
}

/** Anything longer is a whole match or catalogue, which would push all else out of the log. */
export const LONGEST_LOGGED_TEXT = 4096;

/** The variables as a log shows them: a long text gives way to its length. */
export function loggableVariables<Variables>(variables: Variables): Variables | object {
  if (typeof variables !== 'object' || variables === null) return variables;
  return Object.fromEntries(
    Object.entries(variables).map(([name, value]: [string, unknown]) => [
      name,
      typeof value === 'string' && value.length > LONGEST_LOGGED_TEXT ? { length: value.length } : value,
    ]),
  );
}

export function operationNameOf(document: string): string | undefined {
  return /(?:^|\})\s*(?:query|mutation|subscription)\s+([_A-Za-z]\w*)/.exec(document)?.[1];
}

export const questionOf = (query: string, variables: unknown) =>
  `${operationNameOf(query)} ${JSON.stringify(variables)}`;

/** May also find the text of a string, which costs only time. */
const HAS_NULL_MEMBER = /[[,]\s*null\b/;

/** GraphQL puts null where it could not make a member of a list. No reader has a use for those. */
function withoutNullMembers(value: unknown): unknown {
  if (Array.isArray(value)) return value.filter((member) => member !== null).map(withoutNullMembers);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, withoutNullMembers(part)]));
}

function isUnauthenticated(error: unknown): boolean {
  return codesOf(error).includes(GQLAPIErrorMessage.UNAUTHENTICATED);
}

export function readOutcome<Data>({ status, headers, text }: HttpAnswer): GqlOutcome<Data> {
  const json = jsonParseSafe(text);
  const parsed = json ?? {};
  const answer = HAS_NULL_MEMBER.test(text) ? withoutNullMembers(parsed) : parsed;
  const { data = null, errors } = answer as { data?: Data | null; errors?: unknown[] };
  const seen = {
    isTokenRefused: status === 401 || (Array.isArray(errors) && errors.some(isUnauthenticated)),
    report: { status, errors, ...(json ? {} : { error: 'the answer is no JSON' }) },
    requestId: headers.get('x-request-id'),
    length: text.length,
  };
  if (status === 200) noteGaps(data, errors);
  if (status === 200 && errors?.length) return { kind: 'errors', data, ...seen };
  if (status === 200 && data !== null) return { kind: 'data', data, ...seen };
  return { kind: 'refused', data: null, ...seen };
}
