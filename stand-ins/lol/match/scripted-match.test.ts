/*
 * Plays scripted matches against the whole staged game and checks what its client, its processes
 * and its live record then tell. Each test builds a game of its own, moves the match to a scene or
 * clock time, and reads the resources as they stand at that moment.
 */
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { installLolGame } from '../lol-game';
import { Chronicle } from '../running-game/chronicle';
import { liveRecordOf } from '../running-game/live-record';
import type { Selection } from './selection';

/**
 * Processes are only noted by class id, so no program starts. The test bed owns the stack that
 * releases the game's parts.
 */
function gameBed() {
  const running = new Set<number>();
  const game = installLolGame(
    { env: {}, owned: testBed().own(new AsyncDisposableStack()) },
    {
      launchGame: async ({ classId }) => void running.add(classId),
      exitGame: async (id) => void running.delete(id),
    },
  );
  const { resources } = game.client;
  return {
    ...game,
    running,
    // A function, because each publication replaces the session; it gives undefined while there is
    // none.
    phase: () => resources.get<{ phase: string }>(LcuUri.FLOW_SESSION)?.phase,
    session: () => resources.get<ReturnType<Selection['toSession']>>(LcuUri.CHAMP_SELECT_SESSION),
  };
}

test('a ranked draft hides strangers and shows each champion once it is picked', async () => {
  const { match, session } = gameBed();
  await match.open('locked-in', 'ranked');
  const { myTeam, theirTeam } = session()!;
  // The player sits in cell 2 and the friend who queued along in cell 3, so only those two show a
  // summoner id.
  expect(myTeam.map(({ summonerId }) => summonerId > 0)).toEqual([false, false, true, true, false]);
  // An unpicked champion is 0, which the filter drops. The player's own pick has just ended here,
  // so cells 3, 4 and 7 to 9 are still empty.
  expect(
    [...myTeam, ...theirTeam].filter(({ championId }) => championId).map(({ cellId }) => cellId),
  ).toEqual([0, 1, 2, 5, 6]);
});

test('in ARAM the player chooses one of the cards, and swaps it for one on the bench', async () => {
  const { match, session } = gameBed();
  // The player's champion beside the first on the bench. Before the cards are dealt these are 0
  // and undefined.
  const holding = () => [session()?.myTeam[2]?.championId, session()?.benchChampions[0]?.championId];
  await match.open('champ-select', 'aram');
  expect(holding()).toEqual([0, undefined]);
  // `picks` is at -230, well after the cards were benched at -254 and before the swap at -170.
  await match.advanceTo('picks');
  const dealt = holding();
  await match.advanceTo('locked-in');
  // The swap trades exactly these two, so the pair is reversed, and the player ends with the
  // champion of the line-up.
  expect(holding()).toEqual(dealt.toReversed());
  expect(holding()[0]).toBe(match.current.player.championId);
});

test('a dodge leads back to the search and on to a fresh champion select', async () => {
  const { match, session, phase } = gameBed();
  await match.open('locked-in');
  await match.dodge();
  expect([phase(), session()]).toEqual(['Matchmaking', undefined]);
  await match.advanceTo('champ-select');
  // The first selection had picks by `locked-in`, so a champion here would be left over from it.
  expect(session()?.myTeam.some(({ championId }) => championId)).toBe(false);
});

test('the game outlives a crash of the client, a champion select does not', async () => {
  const { match, client, phase, running, session } = gameBed();
  await match.open('14:00');
  await client.crash();
  // Time passes while the client is away, so the restarted client has to find a match that went on
  // without it.
  await match.advance(60);
  await client.start();
  // A set lists its members in the order they were added, so the expected list also tells which
  // program started last.
  expect([phase(), [...running]]).toEqual(['InProgress', [5426, 10902]]);

  await match.open('bans');
  // Opening another match ends the game of the one before.
  expect([...running]).toEqual([10902]);
  await client.crash();
  // Polled, as the phase need not have changed by the time `crash()` resolves.
  await expect.poll(phase).toBe('None');
  expect(session()).toBeUndefined();
});

test('a match that plays by itself stops at the end of its script', async () => {
  const { match } = gameBed();
  // The end screen is 22 seconds before `back-in-lobby`, the last scene, where playing has to
  // stop.
  await match.open('end-of-game');
  await match.play(1000);
  expect([match.scene, match.isPlaying]).toEqual(['back-in-lobby', false]);
});

test('hidden, disguised and rearranged players look as the real game shows them', async () => {
  const { match, client } = gameBed();
  // Set before `open`, so that the match opened below has them. The times leave 59 free of any
  // quirk but the hidden names.
  match.quirks = {
    hidden: [1, 7],
    guises: [{ cellId: 3, from: 60, until: 120, as: { name: 'Jinx', alias: 'Jinx' } }],
    scoreboard: { from: 90, order: [4, 3, 2, 1, 0, 9, 8, 7, 6, 5] },
  };
  await match.open('live');
  const { gameData } = client.resources.get<{ gameData: Record<'teamOne' | 'teamTwo', unknown[]> }>(
    LcuUri.FLOW_SESSION,
  )!;
  // Cell 1 is hidden in the first team and cell 7 in the second, which leaves 5 - 1 = 4 in each.
  expect([gameData.teamOne.length, gameData.teamTwo.length]).toEqual([4, 4]);
  // Builds the record for any time from the facts alone, without moving the match there.
  const shown = (time: number) =>
    liveRecordOf(new Chronicle(match.current), time).allPlayers.map(({ riotId, championName }) => [
      riotId,
      championName,
    ]);
  // A hidden player loses the name but keeps the champion.
  expect(shown(59)[1]).toEqual(['#', match.current.participants[1]!.account.champion.name]);
  // A guise includes its first second, so it already shows at 60, under an unchanged name.
  expect(shown(60)[3]).toEqual([shown(59)[3]![0], 'Jinx']);
  // A guise excludes its last second, so at 120 only the new order, in force since 90, differs
  // from the list at 59.
  expect(shown(120)).toEqual(match.quirks.scoreboard!.order.map((cellId) => shown(59)[cellId]));
});
