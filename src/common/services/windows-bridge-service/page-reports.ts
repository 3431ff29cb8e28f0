import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { errorReporter } from '../../core/error-reports/error-reports';
import { stripLocalPaths } from '../../core/page-diagnostics/report-url';

/** The release, the environment and the user are the main process's to fill in. */
const PAGE_FIELDS = new Set([
  'breadcrumbs',
  'contexts',
  'exception',
  'extra',
  'fingerprint',
  'level',
  'message',
  'request',
  'tags',
]);
const MAX_REPORT_LENGTH = 200_000;

/** Hands on what a page's error client has sent, as JSON text, without the folders in which the app lies. */
export function forwardPageReport(json: unknown): void {
  if (typeof json !== 'string' || json.length > MAX_REPORT_LENGTH) return;
  const event = readEvent(json);
  if (!isPlainRecord(event)) return;
  errorReporter().reportPageEvent(
    Object.fromEntries(Object.entries(event).filter(([name]) => PAGE_FIELDS.has(name))),
  );
}

function readEvent(json: string): unknown {
  try {
    return JSON.parse(json, (_name, value: unknown) =>
      typeof value === 'string' ? stripLocalPaths(value) : value,
    );
  } catch {
    return undefined;
  }
}
