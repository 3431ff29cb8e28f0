import { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import { requestLocalApi } from '@corvantile/common/core/local-api/request-local-api';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { clientLinkBed, eventually } from './client-link.fixture';

test.each(['sound', 'lapsed'] as const)(
  'a %s certificate from the root is trusted by API and socket',
  async (certificate) => {
    const { connect, api } = clientLinkBed();
    await connect({ certificate });
    expect(await api.getRegionLocale()).toEqual({ webRegion: 'EUW', region: 'EUW' });
  },
);

test('an impostor whose certificate has the same names gets no request, and so no password', async () => {
  const { startClient, client, api, socket, heard, throughRetries } = clientLinkBed();
  const connections = heard(LolEventBusKeys.LOL_WS_CONNECTED);
  socket.start(await startClient({ certificate: 'impostor' }));
  expect(await throughRetries(api.acceptMatch())).toBe(false);
  await eventually(() => expect(socket.isConnecting()).toBe(false));

  // Six for the call; the socket is tried for as long as it is wanted.
  expect(client.server.site.connectionCount).toBeGreaterThan(6);
  expect(client.server.site.requests()).toEqual([]);
  expect(connections).toEqual([]);
  expect(loggedText()).toMatch(/onWsError .*its certificate is not the game's/);
});

test('nobody is called who is not on this computer, and nobody at all without a root', async () => {
  const { startClient, client, agent, clock, own } = clientLinkBed();
  const { port } = await startClient();
  const ask = (through: LocalApiAgent, host: string) =>
    requestLocalApi(through, clock, { host, port, path: '/', method: 'GET' });

  await expect(ask(agent, 'localhost')).rejects.toThrow('only ever at 127.0.0.1');
  await expect(ask(own(new LocalApiAgent('')), '127.0.0.1')).rejects.toThrow('GAME_ROOT_CERTIFICATE');
  expect(client.server.site.connectionCount).toBe(0);
});
