import { setErrorReporter } from '@corvantile/common/core/error-reports/error-reports';
import type { EnvTable } from '@corvantile/common/utils/env';
import type { SentryReporter } from './sentry-reporter';

export interface ErrorClient {
  reportException(error: unknown): void;
  flush(): Promise<void>;
}

/** Sends reports from now on. Most runs have none, so the client's code loads with the first. */
export function reportErrorsTo(envTable: EnvTable, version: string): ErrorClient {
  const tags: Record<string, string | undefined> = { process_type: 'main' };
  let user: { id: string } | null = null;
  let loading: Promise<SentryReporter> | undefined;

  const send = (capture: (reporter: SentryReporter) => void) => {
    loading ??= import('./sentry-reporter').then(
      ({ SentryReporter }) => new SentryReporter(envTable, version),
    );
    // A report that fails must not become an unhandled rejection, which would be reported in turn.
    loading.then(capture).catch((error: unknown) => console.error('unable to report an error', error));
  };

  setErrorReporter({
    report(report) {
      const scope = { ...report, tags: { ...tags, ...report.tags }, user };
      send((reporter) => reporter.captureMessage(report.message, scope));
    },
    reportPageEvent(event) {
      const scope = { tags: { ...tags, process_type: 'renderer' }, user };
      send((reporter) => reporter.captureEvent(event, scope));
    },
    setTag: (name, value) => (tags[name] = value),
    setUser: (next) => (user = next),
  });
  return {
    reportException(error) {
      const scope = { tags: { ...tags }, user };
      send((reporter) => reporter.captureException(error, scope));
    },
    flush: async () => (await loading)?.flush(),
  };
}
