/*
 * Turns one match into timed reports: a cue pairs a moment from the match's scenes with a function
 * that sends values to the program when called. One menu report serves both the first and the last
 * cue. The end hook quits the program while the match's time lies from loading up to, but not
 * including, the end of the game, and otherwise does nothing.
 */
import type { Track } from '../../scripted-games/match-timeline';
import type { GameProgram, Reports } from './game-program';
import type { Match } from './script';

/** From the menu through the search and the match, and back. */
export function sessionTrack(match: Match, program: GameProgram): Track {
  const { scenes, queueId, matchId } = match;
  // Wraps the report in a function, so that building the cues sends nothing yet.
  const say = (reports: Reports) => () => program.report(reports);
  const search = (status: string) => say({ 'game_info/queue_status': { status } });
  const openMenu = say({
    'lobby_info/queueId': queueId,
    'game_flow/phase': 'Lobby',
    'game_info/queue_status': { status: 'none' },
  });
  return {
    cues: [
      [scenes.menu, openMenu],
      [scenes.search, search('finding_match')],
      [scenes['ready-check'], search('match_found')],
      [scenes['ready-check'] + 3, search('match_accepted')],
      [scenes.loading, say({ 'game_flow/phase': 'Loading', 'match_info/match_id': matchId })],
      [scenes.loading, search('none')],
      [scenes.lobby, say({ 'game_flow/phase': 'Ingame', 'match_info/match_state': { in_progress: true } })],
      [
        scenes['end-of-game'],
        say({ 'match_info/match_state': { in_progress: false }, 'game_flow/phase': 'End_of_game' }),
      ],
      [scenes['back-in-menu'], openMenu],
    ],
    connectionChanged: (isConnected) =>
      program.report({ 'game_flow/phase': isConnected ? 'Ingame' : 'Reconnect' }),
    // Closing the game is the only way out of a match.
    end: () => match.time >= scenes.loading && match.time < scenes['end-of-game'] && program.quit(),
  };
}
