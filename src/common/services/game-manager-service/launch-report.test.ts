/*
 * Checks that a report shows three spellings of an auth token as asterisks and keeps the port,
 * while the same report object still leads back to the whole command line.
 */
import { expect, test } from 'vitest';
import { secretCommandLineOf, toLaunchReport } from './launch-report';

test("a report hides a command line's tokens from everybody who does not ask for them", () => {
  const commandLine =
    '"ux.exe" "--riotclient-auth-token=one" --remoting-auth-token=t-w_o "-RiotClientAuthToken=3" --port=4';
  const report = toLaunchReport({ classId: 1, name: 'Client', commandLine });
  expect(report.commandLine).toBe(
    '"ux.exe" "--riotclient-auth-token=***" --remoting-auth-token=*** "-RiotClientAuthToken=***" --port=4',
  );
  expect(secretCommandLineOf(report)).toBe(commandLine);
});
