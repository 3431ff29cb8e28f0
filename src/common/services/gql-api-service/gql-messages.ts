import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { HttpAnswer } from '../../utils/http';

export interface GqlOutcome<Data> {
  /** `errors` is an answer of status 200 that may hold partial data; `refused` is any other that is no good. */
  kind: 'data' | 'errors' | 'refused' | 'no-answer';
  data: Data | null;
  /** What a log may tell of a failure: never the data or the headers, which can hold credentials. */
  report?: object;
  requestId?: string | null;
}

export function operationNameOf(document: string): string | undefined {
  return /(?:^|\})\s*(?:query|mutation|subscription)\s+([_A-Za-z]\w*)/.exec(document)?.[1];
}

export function readOutcome<Data>({ status, headers, text }: HttpAnswer): GqlOutcome<Data> {
  const { data = null, errors } = (jsonParseSafe(text) ?? {}) as { data?: Data | null; errors?: unknown[] };
  const seen = { report: { status, errors }, requestId: headers.get('x-request-id') };
  if (status === 200 && errors?.length) return { kind: 'errors', data, ...seen };
  if (status === 200 && data !== null) return { kind: 'data', data, ...seen };
  return { kind: 'refused', data: null, ...seen };
}
