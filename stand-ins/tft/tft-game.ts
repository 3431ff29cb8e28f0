import type { StandInContext } from '../kit/stand-in-context';
import { type GameLine, GameProgram } from './match/game-program';
import { ScriptedTftMatch } from './match/scripted-match';
import { GameLog } from './real-pc/game-log';
import { Launcher } from './real-pc/launcher';

export type TftGame = ReturnType<typeof installTftGame>;

/** Teamfight Tactics on this computer, whose drives a folder plays. Nothing runs until `match.begin()`. */
export function installTftGame({ owned }: Pick<StandInContext, 'owned'>, line: GameLine, drives: string) {
  const log = new GameLog(drives);
  const program = new GameProgram(line, log);
  return {
    program,
    log,
    launcher: owned.use(new Launcher(drives)),
    match: owned.use(new ScriptedTftMatch(program)),
  };
}
