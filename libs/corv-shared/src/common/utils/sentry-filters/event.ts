// The fields of the error reporter's event format that the filters read. The clients' own types fit these.

export interface ReportFrame {
  filename?: string;
  abs_path?: string;
}

export interface ReportException {
  type?: string;
  value?: string;
  mechanism?: { type?: string };
  /** The innermost frame comes last. */
  stacktrace?: { frames?: ReportFrame[] };
}

export interface ReportBreadcrumb {
  category?: string;
  level?: string;
  message?: string;
  data?: Record<string, unknown>;
}

export interface ReportEvent {
  exception?: { values?: ReportException[] };
  message?: unknown;
  request?: { url?: string; query_string?: unknown; cookies?: unknown; headers?: Record<string, string> };
  breadcrumbs?: ReportBreadcrumb[];
  fingerprint?: string[];
  tags?: Record<string, unknown>;
}

/** An event may hold a chain of exceptions, of which only the first one counts. */
export function getFirstException(event: ReportEvent): ReportException | undefined {
  return event.exception?.values?.[0];
}

export function getFrames(event: ReportEvent): ReportFrame[] {
  return getFirstException(event)?.stacktrace?.frames ?? [];
}

/** The file of the innermost frame as it was reported; empty when there is none. */
export function getRawTopFrameFile(event: ReportEvent): string {
  const frame = getFrames(event).at(-1);
  return frame?.filename || frame?.abs_path || '';
}

export function getEventMessage(event: ReportEvent): string {
  return getFirstException(event)?.value || (typeof event.message === 'string' ? event.message : '');
}

export function getEventType(event: ReportEvent): string {
  return getFirstException(event)?.type || 'Error';
}
