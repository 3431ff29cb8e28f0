/*
 * Writes a game's log into a temporary folder and checks what LogAndLauncher tells of it, with
 * GrowingLog and LoggedSession at work beneath. The helper tells moves the clock on by one reading
 * at a time until the last telling holds the given values: queue, phase and match id, with those
 * that are null left out. Within a test, each step builds on the session that the steps before it
 * left.
 */
import { appendFileSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import { dispose } from '@corvantile/framework/disposable';
import { gameFilesIn } from '@corvantile/platform/system/game-files';
import { GameLog } from '@corvantile/stand-ins/tft/real-pc/game-log';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import type { TftGepSourceItem } from '../provider';
import { LogAndLauncher } from './log-and-launcher';
import { LoggedSession } from './logged-session';
import { NO_KNOWN_QUEUE as NONE } from './session-source';

/** Follows the log of a game that has been started, or not yet. */
function followedLog() {
  const { clock, own } = testBed();
  const drives = tempFolder();
  const log = new GameLog(drives);
  let told: TftGepSourceItem[] = [];
  const source = own(new LogAndLauncher(new LocalApiAgent(''), clock, gameFilesIn(drives)));
  const phases: unknown[] = [];
  let isFailing = false;
  const follow = () =>
    own(
      source.follow((items) => {
        told = items;
        phases.push(items.find(({ key }) => key === 'phase')?.value);
        if (isFailing) throw new Error('a listener has failed');
      }),
    );
  let following = follow();
  const restartGame = () => {
    // Disposing comes first, as it notes when the run ended. The source stays the same, so that
    // the next run can judge the old log by that time.
    dispose(following);
    following = follow();
  };
  const tells = (...values: unknown[]) =>
    vi.waitFor(
      async () => {
        await clock.advance(1000);
        expect(told.map(({ value }) => value)).toEqual(values);
      },
      { timeout: 20_000 },
    );
  return { clock, log, restartGame, phases, tells, failListeners: () => (isFailing = true) };
}

test('a log that comes late, is cut off in mid-line, begins anew or goes away', async () => {
  const { log, tells } = followedLog();
  await tells();
  log.begin();
  await tells('None');
  appendFileSync(log.path, 'TFT: Entering LobbyState[ETFTLobbyState::InGa');
  log.write('me]');
  await tells('None');
  // Without a line end this half stays unread: the reader moves only past the last line end, and
  // takes the line up whole once the rest is there.
  appendFileSync(log.path, 'TFT: Entering LobbyState[ETFTLobbyState::Match');
  await tells('None');
  appendFileSync(log.path, 'making]\r\n');
  await tells(NONE, 'Matchmaking');
  log.enter('InGame');
  await tells(NONE, 'Ingame');

  // The game has crashed, and its next start has not yet come to the menus.
  rmSync(log.path);
  await tells(NONE, 'Ingame');
  writeFileSync(log.path, 'LogInit\r\n');
  await tells('None');
  log.enter('InGame');
  await tells(NONE, 'Ingame');
});

test('a listener that throws does not end the reading of the log', async () => {
  const { log, tells, failListeners } = followedLog();
  log.begin();
  failListeners();
  await tells('None');
  log.enter('SocialMode');
  await tells('Lobby');
});

test("the last run's log, which ended in a match, says nothing until the game has begun its own", async () => {
  const { clock, log, tells, phases, restartGame } = followedLog();
  const read = vi.spyOn(LoggedSession.prototype, 'read');
  const looksAtLog = () =>
    vi.waitFor(() => clock.advance(1000).then(() => expect(read).toHaveBeenCalled()), 20_000);
  // The age of a log line is judged by this clock, so it is brought to the real time. The line
  // below is then over a minute old and counts as an earlier run's.
  await clock.advance(Date.now() - clock.now());
  mkdirSync(dirname(log.path), { recursive: true });
  writeFileSync(
    log.path,
    '[2026.01.02-21.15.48:302][ 41]TFT: Entering LobbyState[ETFTLobbyState::InGame]\r\n',
  );
  await looksAtLog();
  log.begin();
  await tells('None');
  expect(phases).toEqual(['None']);
  log.enter('InGame');
  await tells(NONE, 'Ingame');

  // After a crash it is only seconds old.
  restartGame();
  // Makes the next wait end only when the new run has read the old log. By its age alone that log
  // could pass as current, but it was written before the last run ended.
  read.mockClear();
  await looksAtLog();
  log.begin();
  await tells('None');
  expect(phases).toEqual(['None', 'Ingame', 'None']);
});

test('an unknown wording says nothing, a late message takes no match back, and a match that is left has ended', async () => {
  const { log, tells } = followedLog();
  log.begin();
  log.tell('lobby_info/queueId', 1100);
  log.tell('game_info/queue_status', { status: 'finding_match' });
  log.tell('match_info/match_id', 7);
  await tells(1100, 'Loading', 7);
  log.enter('InGame');
  log.enter('SomethingNew');
  log.write(
    `RGIOPRms: Received RMS message ID '' for resource 'lol-gsm-server/v1/gsm/game-update/IN_PROGRESS'`,
  );
  // Longer than two portions of 262,144 bytes. Both are passed over, and the remaining 75,712 or
  // so are read as a line that says nothing.
  log.write('x'.repeat(600_000));
  await tells(1100, 'Ingame', 7);
  log.tell('game_info/queue_status', { status: 'match_found' });
  log.write('TFT: [Client] TFTLobbySubsystem_1: Exiting LobbyState[ETFTLobbyState::InGame]');
  log.tell('match_info/match_id', 7);
  await tells(1100, 'PreEndOfGame', 7);
  log.enter('SocialMode');
  await tells('Lobby');
  // Coming from the menus, the session takes back the id 7 and queue 1100 that it kept when the
  // match was left.
  log.enter('InGame');
  await tells(1100, 'Ingame', 7);

  // The others play on, while the player looks for the next match.
  log.enter('Matchmaking');
  log.tell('match_info/match_id', 7);
  log.write(
    `RMS message ID '' for resource 'lol-gsm-server/v1/gsm/game-update/IN_PROGRESS' payload '{"id":9,"queueId":420,"gameMode":"CLASSIC"}'`,
  );
  await tells(NONE, 'Matchmaking');
  log.tell('match_info/match_id', 8);
  await tells(1100, 'Loading', 8);

  // A search may be named before the game shows it.
  log.enter('EndOfGameSummary');
  // Outside a queue this changes no phase. 1160 is only kept for the coming search, while 1100
  // still shows as the queue of the match.
  log.write(
    `RMS message ID '' for resource 'teambuilder/v1/tbdGameDtoV1/tft' payload '{"phaseName":"MATCHMAKING","queueId":1160}'`,
  );
  await tells(1100, 'End_of_game', 8);
  log.enter('Matchmaking');
  await tells(1160, 'Matchmaking');

  // A match that has ended is not the one that begins from the menus.
  log.tell('match_info/match_id', 9);
  log.enter('EndOfGameSummary');
  await tells(1100, 'End_of_game', 9);
  // Going to the menus from End_of_game marks match 9 as over, so the next InGame takes back
  // neither its id nor its queue.
  log.enter('SocialMode');
  log.enter('InGame');
  await tells(NONE, 'Ingame');
});
