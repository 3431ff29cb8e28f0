import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';

const AUTH_TOKENS = /(?<=auth-?token=)[^"\s]+/gi;

const wholeCommandLines = new WeakMap<GameLaunchedEvent, string>();

/**
 * The payload of `GAME_LAUNCHED` or `GAME_EXIT`. A game client's command line holds its passwords, and the event
 * goes to pages and into logs, so they are blanked out here.
 */
export function toLaunchReport(game: GameLaunchedEvent): GameLaunchedEvent {
  if (!game.commandLine) return game;
  const report = { ...game, commandLine: game.commandLine.replaceAll(AUTH_TOKENS, '***') };
  wholeCommandLines.set(report, game.commandLine);
  return report;
}

/** With the passwords, which a copy of the event has lost. */
export function secretCommandLineOf(report: GameLaunchedEvent): string | undefined {
  return wholeCommandLines.get(report) ?? report.commandLine;
}
