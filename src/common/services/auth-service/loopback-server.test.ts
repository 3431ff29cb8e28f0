/*
 * Runs LoopbackServer on real local sockets, mostly on ports that the system picks, so the tests
 * do not compete for the fixed sign-in ports. A plain server holds one port busy, and the paths
 * handed to the callback are collected in order for comparison.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { loggedText, sentReports } from '@corvantile/testing/recorded-output';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { LoopbackServer } from './loopback-server';

const ANY_FREE_PORT = 0;

async function setUp() {
  const { clock, own } = testBed();
  const asked: string[] = [];
  const other = own(createServer());
  // This is the address that LoopbackServer binds as well; on another one the port would not be
  // busy for it.
  await once(other.listen(ANY_FREE_PORT, '127.0.0.1'), 'listening');
  const server = own(new LoopbackServer(clock, 'https://done.example/', (url) => asked.push(url.pathname)));
  return { clock, server, asked, busyPort: (other.address() as AddressInfo).port };
}

test('it passes a busy port, answers its ping, and sends every other request on until it is closed', async () => {
  const { server, asked, busyPort } = await setUp();
  await server.open([busyPort, ANY_FREE_PORT]);
  // Without manual redirects, fetch would follow the 302 to the done page and hide the status and
  // location.
  const ask = async (target: string) => {
    const { status, headers } = await fetch(`http://localhost:${server.port}${target}`, {
      redirect: 'manual',
    });
    return [status, headers.get('location')];
  };

  expect(loggedText()).toContain(`Port ${busyPort} is busy`);
  expect(await ask('/ping')).toEqual([204, null]);
  // The ping is matched by its whole target, so a query makes it an ordinary request.
  for (const target of ['/ping?x', '//', '/oauth/callback?code=c']) {
    expect(await ask(target)).toEqual([302, 'https://done.example/']);
  }
  expect(asked).toEqual(['/ping', '//', '/oauth/callback']);

  // Closing sets the port back to 0, so the number is kept first.
  const { port } = server;
  await server.close();
  await expect(fetch(`http://localhost:${port}/ping`)).rejects.toThrow();
  await server.open([ANY_FREE_PORT]);
  expect(await ask('/ping')).toEqual([204, null]);
});

test('a port whose ping does not arrive is given up for the next', async () => {
  const { own, clock } = testBed();
  let pings = 0;
  // The first ping's time is over before it has left.
  const after: typeof clock.after = (ms, run) => {
    // Running the callback at once ends the first ping's time limit; later timers follow the
    // clock.
    if (++pings === 1) run();
    return clock.after(ms, run);
  };
  const server = own(new LoopbackServer({ after }, '', () => {}));

  await server.open([ANY_FREE_PORT, ANY_FREE_PORT]);

  expect(loggedText()).toMatch(new RegExp(`is answered by another server[^]*running on ${server.port} port`));
});

test('with every port busy it reports that, and has no port', async () => {
  const { server, busyPort } = await setUp();

  await server.open([busyPort, busyPort]);

  expect(server.port).toBe(0);
  expect(sentReports()).toMatchObject([
    { message: 'unable start HTTP server for authorization, all ports busy' },
  ]);
});
