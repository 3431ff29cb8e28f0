/*
 * Sends reports through the real error client to a local collector and checks what arrives.
 * `collecting` starts the site, then the collector, then the client, since the client takes its
 * settings from the same `env` object. Loading and sending go on in the background, so a test has
 * to await `flush` before it reads the reports.
 */
import { captureSentry, errorReporter } from '@corvantile/common/core/error-reports/error-reports';
import { startErrorCollector } from '@corvantile/stand-ins/error-collector/error-collector';
import { Site } from '@corvantile/stand-ins/kit/site';
import type { StandInContext } from '@corvantile/stand-ins/kit/stand-in-context';
import { expect, test } from 'vitest';
import { reportErrorsTo } from './error-client';

async function collecting() {
  const site = await Site.start();
  const env = { SENTRY_ENVIRONMENT: 'test' };
  const openSite = async () => site;
  const collector = await startErrorCollector({ env, openSite } as unknown as StandInContext);
  const client = reportErrorsTo(env, '1.2.3');
  // `await using` calls this at the end of a test, also when an expectation fails, so the site
  // does not stay open.
  return { client, collector, [Symbol.asyncDispose]: () => site[Symbol.asyncDispose]() };
}

test('no report names the Windows user', async () => {
  await using bed = await collecting();
  const error = new Error(
    String.raw`EPERM: open 'C:\Users\Jörg Łuka\Documents\a' and 'D:\Jörg Łuka\AppData\b'`,
  );
  // The name is percent-encoded here, as in a module address. The pattern takes whatever stands
  // between the separators, so it needs no decoding.
  const folder = 'file:///C:/Users/J%C3%B6rg%20%C5%81uka/AppData/Local/Programs/Corvantile/resources/app';
  error.stack = `Error: ${error.message}\n    at open (${folder}/build/chunks/services.js:1:2)`;
  bed.client.reportException(error);
  captureSentry('unable to open', error);
  await bed.client.flush();

  const reports = bed.collector.reports();
  expect(reports).toHaveLength(2);
  // These letters are the same in the plain and the encoded spelling, so one pattern catches both.
  expect(JSON.stringify(reports)).not.toMatch(/uka/);
  expect(reports[0]).toMatchObject({
    exception: {
      values: [{ value: String.raw`EPERM: open 'C:\Users\<user>\Documents\a' and 'D:\<user>\AppData\b'` }],
    },
    fingerprint: [expect.any(String), expect.any(String), expect.stringContaining('/<user>/AppData/')],
  });
});

test('reports arrive with their own scope, without noise and repeats', async () => {
  await using bed = await collecting();
  const { client, collector } = bed;

  errorReporter().report({
    message: 'stuck',
    level: 'error',
    tags: { game: 'lol' },
    contexts: { hang: { stuckSec: 35 } },
  });
  // The user is set after the first report, and each report takes its scope at the moment of the
  // call.
  errorReporter().setUser({ id: 'player' });
  captureSentry('window 1 failed', new Error('the cause'));
  captureSentry('window 2 failed');
  captureSentry('Failed to fetch');
  client.reportException(Object.assign(new Error('write failed'), { code: 'EPIPE' }));
  client.reportException(new RangeError('uncaught'));
  errorReporter().reportPageEvent({ message: 'in a page' });
  await client.flush();

  const reports = collector.reports();
  const report = (message?: string) => reports.find((candidate) => candidate.message === message);
  // Seven go in. The second window's message counts as a repeat of the first, the failed fetch is
  // network noise and `EPIPE` is a broken pipe, which leaves four.
  expect(reports).toHaveLength(4);
  expect([report('stuck')?.platform, report('in a page')?.platform]).toEqual(['node', 'javascript']);
  expect(report('stuck')).toMatchObject({
    level: 'error',
    tags: { game: 'lol', process_type: 'main', main_version: '1.2.3' },
    contexts: { hang: { stuckSec: 35 } },
  });
  expect(report('window 1 failed')).toMatchObject({
    user: { id: 'player' },
    extra: { originalData: { message: 'the cause' } },
  });
  expect(report('stuck')).not.toHaveProperty('exception');
  expect(report('window 1 failed')?.tags).not.toHaveProperty('game');
  // An exception's report has no `message`, so searching for undefined finds it.
  expect(report()).toMatchObject({ exception: { values: [{ type: 'RangeError', value: 'uncaught' }] } });
});
