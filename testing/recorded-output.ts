import { type ErrorReport, setErrorReporter } from '@corvantile/common/core/error-reports/error-reports';
import { startCategoryLogs } from '@corvantile/common/core/logger/logger';

let lines: string[] = [];
let reports: ErrorReport[] = [];

/** Runs before every unit test: logs and error reports land in memory. */
export function recordOutput(): void {
  lines = [];
  reports = [];
  startCategoryLogs('silly', (file) => ({ write: (line) => lines.push(`${file}.log ${line}`) }));
  setErrorReporter({
    report: (report) => reports.push(report),
    reportPageEvent() {},
    setTag() {},
    setUser() {},
  });
}

/** Everything that this test has logged, each line after the name of its file. */
export const loggedText = (): string => lines.join('');

export const sentReports = (): ErrorReport[] => reports;
