/*
 * Runs the REST service against a simulated client whose server counts connections, records
 * requests and misbehaves on demand. The tests start from connectedBed, call the service, and then
 * look at the result, at what the server saw and at what was logged. Timeouts and pauses between
 * tries follow the bed's clock, so a test of a failing call has to move it, through throughRetries
 * or clock.advance, before the call can end.
 */
import { nextTick } from 'node:process';
import { setImmediate } from 'node:timers/promises';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { clientLinkBed, eventually } from '../client-link.fixture';

/**
 * The service has its credentials once startClient has resolved. Starting sends no request and
 * opens no connection, which lets the tests count both from zero.
 */
async function connectedBed() {
  const bed = clientLinkBed();
  const credentials = await bed.startClient();
  return { ...bed, credentials, site: bed.client.server.site };
}

test('tells who is signed in to the client, over one connection', async () => {
  const { api, client, site } = await connectedBed();
  const { gameName, tagLine, summonerId, level, profileIconId } = OWN_PLAYER;
  const expected = { gameName, tagLine, region: 'EUW', accountId: summonerId, summonerLevel: level };
  expect(await api.getSummonerWithIcon()).toEqual({ ...expected, icon: String(profileIconId) });
  expect(await api.getSummoner(summonerId)).toMatchObject({ gameName, tagLine });

  const summoner = client.resources.get<object>(LcuUri.CURRENT_SUMMONER);
  client.resources.set(LcuUri.CURRENT_SUMMONER, { ...summoner, profileIconId: 0 });
  expect(await api.getSummonerWithIcon()).toEqual({ ...expected, icon: null });
  // Five requests went before this: two for each getSummonerWithIcon and one for getSummoner.
  expect(site.connectionCount).toBe(1);
});

test('a connection that the client closes as it is used again is no failure', async () => {
  const { api, site } = await connectedBed();
  // Opens the connection that the second call takes up again. Without it there would be no used
  // connection to drop.
  await api.getRegionLocale();
  await setImmediate();
  const answer = api.getRegionLocale();
  // Until the request is on its way, and before anybody has read it.
  for (let turn = 0; turn < 10; turn++) await new Promise(nextTick);
  site.dropConnections();
  expect(await answer).toMatchObject({ region: 'EUW' });
  // The connector logs these words for each failed try, so their absence shows that the drop was
  // dealt with below it and cost no try.
  expect(loggedText()).not.toContain('Error occurred');
});

test('writes, chooses and deletes a rune page', async () => {
  const { api } = await connectedBed();
  const current = async () => (await api.getPerksAllPages())?.find((page) => page.current);
  const before = (await api.getPerksAllPages())!;
  // The copy still carries the id of the page it was made from. The client gives it another, or
  // deleting it at the end would take the original page away.
  const stored = (await api.setPerksNewPages({ ...before[1]!, name: 'Пустельга' }))!;
  expect(await current()).toMatchObject({ id: stored.id, name: 'Пустельга' });

  expect(await api.changeCurrentPage(before[1]!.id)).toBe(true);
  expect(await current()).toMatchObject({ name: 'My page' });
  // This write gives undefined although it took effect, so the page is read back to prove it.
  expect(await api.replacePerksPage({ ...stored, name: 'Falcon' })).toBeUndefined();
  expect(await current()).toMatchObject({ id: stored.id, name: 'Falcon' });
  expect(await api.getPerksInventory()).toMatchObject({ canAddCustomPage: false });

  expect(await api.deletePerksPage(stored.id)).toBe(true);
  expect((await api.getPerksAllPages())?.map(({ id }) => id)).toEqual(before.map(({ id }) => id));
});

test('answers the ready check and changes the spells', async () => {
  const { api, match, client, site } = await connectedBed();
  await match.open('ready-check');
  expect(await api.declineMatch()).toBe(true);
  // The answer to the decline may come before the scene has changed, hence the wait.
  await eventually(() => expect(match.scene).toBe('lobby'));

  await match.advanceTo('ready-check');
  expect(await api.acceptMatch()).toBe(true);
  expect(client.resources.get(LcuUri.MATCHMAKING_READY_CHECK)).toMatchObject({ playerResponse: 'Accepted' });
  // The accept must be the last request when this runs. It has no body, so it must not announce a
  // type for one.
  expect(site.requests().at(-1)?.headers).not.toHaveProperty('content-type');

  await match.advanceTo('picks');
  await api.patchChampSelectSession({ spell1Id: 4, spell2Id: 12 });
  // Read back through the service, so the changed session also passes the schema and the
  // normalizer.
  const { myTeam } = (await api.getChampionSession())!;
  expect(myTeam[match.current.player.cellId]).toMatchObject({ spell1Id: 4, spell2Id: 12 });
});

test('what the client does not have is asked for once and is no error', async () => {
  const { api, site } = await connectedBed();
  // The same 404 shows in two ways: an unchecked call gives undefined, a checked one null.
  expect(await api.getMatchDetails(4711)).toBeUndefined();
  expect(await api.getChampionSession()).toBeNull();
  // The full list proves that neither path was asked twice: a 404 is an answer, not a failed try.
  expect(site.requests().map(({ url }) => url.pathname)).toEqual([
    '/lol-match-history/v1/games/4711',
    LcuUri.CHAMP_SELECT_SESSION,
  ]);
  expect(loggedText()).not.toContain('[ERROR]');
});

test.each([
  ['refuse', 'HTTP 503 Service Unavailable: Service unavailable'],
  ['garbage', 'Bad JSON: '],
  ['hang-up', 'socket hang up'],
] as const)('a client that answers with %s is tried six times', async (fault, reason) => {
  const { api, site, throughRetries } = await connectedBed();
  site.misbehave(fault);
  expect(await throughRetries(api.getGameFlowSession())).toBeNull();
  expect(site.requests()).toHaveLength(6);
  // Each of the six tries logs the reason once, and six separators cut the text into seven parts.
  expect(loggedText().split(reason)).toHaveLength(7);
  // Five retries follow the first try, and each logs how many are left after it, down to 0.
  expect(loggedText().match(/(?<=retryCountLeft: )\d/g)).toEqual(['4', '3', '2', '1', '0']);
});

test('a wrong password is refused and reaches no log', async () => {
  const { api, credentials, throughRetries } = await connectedBed();
  // Address and port stay right, so the request reaches the client and is refused for its password
  // alone.
  api.setConnectionInfo({ ...credentials, password: 'of-the-last-run' });
  expect(await throughRetries(api.showLeagueClient())).toBe(false);
  expect(loggedText()).toContain('HTTP 401');
  expect(loggedText()).not.toContain('of-the-last-run');
});

test('a stalled request is given up after 15 s and tried again once, with the credentials it began with', async () => {
  const { api, site, clock } = await connectedBed();
  await api.getRegionLocale();
  site.misbehave('stall');
  const locale = api.getRegionLocale();
  // The stalled request must have arrived before the server behaves again, or it would be answered
  // at once. It is the second, after the read that opened the connection.
  await eventually(() => expect(site.requests()).toHaveLength(2));
  site.behave();
  // Takes the connector from the service while the call is under way. The retry must still succeed
  // with the one it began with.
  api.resetConnectionInfo();

  await clock.advance(14_999);
  expect(loggedText()).not.toContain('Timeout');
  // One millisecond completes the 15,000 of the limit, and the other 1000 are the pause before the
  // retry.
  await clock.advance(1001);
  expect(loggedText()).toContain('Timeout 15000ms');
  expect(await locale).toMatchObject({ webRegion: 'EUW' });
  expect(site.requests()).toHaveLength(3);
});

test('the record of a finished match is waited for beyond the limit of all else', async () => {
  const { api, site, clock } = await connectedBed();
  const answer = Promise.withResolvers<void>();
  site.route('*', async () => {
    await answer.promise;
    return Response.json({ gameId: 7 });
  });
  const stats = api.getEndOfGameStats();
  await eventually(() => expect(site.requests()).toHaveLength(1));
  // Far beyond the usual 15 s but just short of the 120 s for this call. A single request at the
  // end shows that no try was given up.
  await clock.advance(119_000);
  answer.resolve();
  expect(await stats).toEqual({ gameId: 7 });
  expect(site.requests()).toHaveLength(1);
});

test('an answer that is cut off in the middle is a failed try', async () => {
  const { api, site, throughRetries } = await connectedBed();
  site.route(
    '*',
    (_, raw) => void raw.writeHead(200, { 'content-length': 99 }).write('{"a":', () => raw.destroy()),
  );
  expect(await throughRetries(api.getGameVersion())).toBeNull();
});

test('an answer of the wrong shape gives null, and the log does not get its secrets', async () => {
  const { api, client } = await connectedBed();
  // Lacks what the schema asks for and holds a password, so the log entry about the mismatch has
  // something to hide.
  client.resources.set(LcuUri.CHAMP_SELECT_SESSION, { chatDetails: { multiUserChatPassword: 'hunter2' } });
  expect(await api.getChampionSession()).toBeNull();
  expect(loggedText()).toContain('Schema id = champ-select-session');
  expect(loggedText()).not.toContain('hunter2');
});

test('without credentials nothing is sent or logged', async () => {
  const { api, site } = await connectedBed();
  api.resetConnectionInfo();
  const answers = [
    api.getSummonerWithIcon(),
    api.deletePerksPage(1),
    api.acceptMatch(),
    api.showLeagueClient(),
  ];
  // Reads and plain writes give null, the calls with a boolean result give false.
  expect(await Promise.all(answers)).toEqual([null, null, false, false]);
  expect([api.isConnected(), site.connectionCount, loggedText()]).toEqual([false, 0, '']);
});

test('the end of the app ends a call under way', async () => {
  const { api, site } = await connectedBed();
  site.misbehave('stall');
  const version = api.getGameVersion();
  // Makes sure that disposal meets a request already sent, not one still to be made.
  await eventually(() => expect(site.requests()).toHaveLength(1));
  api[Symbol.dispose]();
  // The clock is not moved, so the null comes from the abort and not from a timeout or used-up
  // tries.
  expect(await version).toBeNull();
});
