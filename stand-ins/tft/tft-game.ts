import type { StandInContext } from '../kit/stand-in-context';
import { type GameLine, GameProgram } from './match/game-program';
import { ScriptedTftMatch } from './match/scripted-match';

export type TftGame = ReturnType<typeof installTftGame>;

/** Teamfight Tactics on this computer. Nothing runs until `match.begin()`. */
export function installTftGame({ owned }: Pick<StandInContext, 'owned'>, line: GameLine) {
  const program = new GameProgram(line);
  return { program, match: owned.use(new ScriptedTftMatch(program)) };
}
