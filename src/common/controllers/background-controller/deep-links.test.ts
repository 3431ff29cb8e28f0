/*
 * Feeds start arguments with links to `processDeepLinking` and checks the navigation, reload or
 * sign-in that follows. A real bus records the events and a mock takes the place of the sign-in,
 * so no window is needed.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { expect, test, vi } from 'vitest';
import { getLogger } from '../../core/logger/logger';
import type { AuthService } from '../../services/auth-service/auth-service.types';
import { processDeepLinking } from './deep-links';

function setUp() {
  const { bus, own } = testBed();
  const dispatched: unknown[][] = [];
  own(
    bus.addEventListener(CommonEventBusKeys.ON_NAVIGATE, (...args) => dispatched.push(['navigate', ...args])),
  );
  own(
    bus.addEventListener(CommonEventBusKeys.WINDOW_RELOAD, (...args) => dispatched.push(['reload', ...args])),
  );
  const finishAuth = vi.fn<AuthService['finishAuth']>().mockResolvedValue(null);
  // Puts the links behind the name of the program, as in a real start; several links become
  // several arguments.
  const execute = (...links: string[]) => {
    const argv = ['Corvantile.exe', ...links.map((link) => `--parameters=corvantile-ow://${link}`)];
    return processDeepLinking(argv, bus, { finishAuth }, getLogger());
  };
  return { execute, dispatched, finishAuth };
}

// The path always gets one leading slash, so `//evil.example/x` stays a path within the web app.
// Queries are merged and sorted: `b=old&c=3` in the path with `b=new&a=1+2` beside it gives `a`,
// the new `b`, then `c`.
test.each([
  ['open?returnPath=lol/champions&refresh=1', [['reload', '/lol/champions?']]],
  ['open/?returnPath=profile', [['navigate', '/profile?']]],
  ['open?returnPath=%2Flol%3Fb%3Dold%26c%3D3&b=new&a=1+2', [['navigate', '/lol?a=1%202&b=new&c=3']]],
  ['open?refresh=false', [['reload']]],
  ['open?returnPath=first&returnPath=second', [['navigate', '/first?']]],
  ['open?returnPath=//evil.example/x', [['navigate', '/evil.example/x?']]],
  ['open?returnPath=%09%5Cevil.example', [['navigate', '/evil.example?']]],
  ['open?returnPath=javascript:alert(1)', [['navigate', '/javascript:alert(1)?']]],
  ['open?refresh', []],
  ['open?returnPath=', []],
  ['open', []],
])('%s dispatches %j at once', (link, events) => {
  const { execute, dispatched } = setUp();
  // Not awaited, so only events sent before the first pause count. The second link must be
  // ignored.
  void execute(link, 'open?returnPath=second-link');
  expect(dispatched).toEqual(events);
});

// The first link names an unknown action; the second is no valid URL, as its `[` is never closed.
test.each(['settings?refresh=1', '[?refresh=1'])('%s is only logged', async (link) => {
  const { execute, dispatched, finishAuth } = setUp();
  await execute(link);
  expect([dispatched, finishAuth.mock.calls]).toEqual([[], []]);
  expect(loggedText()).toContain('unknown corv protocol communication url: ');
});

test('an auth link goes to the sign-in whole and to the log without its query, also when it fails', async () => {
  const { execute, finishAuth } = setUp();
  const events = trackedEvents();
  finishAuth.mockRejectedValue(new Error('Invalid auth response'));

  await execute('auth/?code=secret&state=s');

  expect(finishAuth.mock.calls[0]?.[0].search).toBe('?code=secret&state=s');
  expect(events).toEqual([
    ['Registration error', { Error: "can't finish auth process:Invalid auth response" }],
  ]);
  expect(loggedText()).toContain("can't finish auth process");
  // The code in the query must stay out of the log even when the sign-in fails.
  expect(loggedText()).not.toContain('secret');
});
