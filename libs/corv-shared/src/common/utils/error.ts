import { ERROR } from '../types/error';
import { isRecord, toText } from '../types/lang';
import { Logger } from './logger';

/** The backend's ordinary refusals. */
export const IGNORED_GQL_ERRORS: readonly string[] = ['NOT_FOUND', 'BAD_REQUEST', 'FORBIDDEN'];

function messageOf(error: unknown): string | undefined {
  return isRecord(error) && typeof error.message === 'string' ? error.message : undefined;
}

/** A text for the log from whatever was thrown. */
export function getErrorMessage(error: unknown): string {
  return messageOf(error) ?? toText(error);
}

/** Our code for a backend error or its text; null for no error. */
// @unused
export function mapError(error: unknown): ERROR | null {
  if (!error) return null;
  const text = typeof error === 'string' ? error : messageOf(error);
  if (text?.includes('NOT_FOUND')) return ERROR.NO_RESOURCE_FOUND;
  if (text?.includes('BAD_REQUEST')) return ERROR.BAD_REQUEST;
  return ERROR.INTERNAL_ERROR;
}

/** A request's failure handler: an ordinary refusal ends it without data, anything else still fails it. */
// @unused
export function ignoreCommonGqlErrorOrRethrow(error: unknown): undefined {
  const message = messageOf(error);
  if (!IGNORED_GQL_ERRORS.some((code) => message?.includes(code))) throw error;
  Logger.debug('Ignore GQL error', message);
}
