import { isDeepStrictEqual } from 'node:util';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { describeProcess, type ListedProcess, listProcesses } from '../../../system/native/process-list';
import { win32 } from '../../../system/native/win32';
import { findWindowByPid } from '../../../system/native/window-search';
import type { FoundGame, GameWindow } from '../../game-source.types';
import { identifyGame, isGameExecutable } from './known-games';
import { WindowFollower } from './window-follower';

export const PROCESS_POLL_MS = 2000;
const WINDOW_POLL_MS = 100;
/** At least eight seconds: a game that only changes its display mode has a window again long before. */
const MISSES_OF_HUNG_GAME = 6;

export type GameNews =
  | { kind: 'launch'; game: FoundGame }
  | { kind: 'window'; classId: number; window: GameWindow }
  | { kind: 'exit'; classId: number };

export type ToldGame = Pick<FoundGame, 'classId' | 'pid'>;

interface GameProcess {
  game: FoundGame;
  hasOverlays: boolean;
  /** How many looks in a row have found no window of it; always 0 without overlays, since a client may hide its own. */
  misses: number;
}

/** Polls the process list, and the windows of the games in it. It holds no handle of a game between two looks. */
export class GameWatch {
  readonly #tell: (news: GameNews) => void;
  /** By id and start time. Each is opened once, when it is first seen, and may turn out to be no game. */
  #processes = new Map<string, GameProcess | undefined>();
  /** By game id: the one process that stands for it, with the timer that follows its window. */
  readonly #reported = new Map<number, { process: GameProcess; following?: NodeJS.Timeout }>();
  /** The games whose launch an earlier watch has told, until the first look. */
  readonly #inherited: ToldGame[];

  constructor(tell: (news: GameNews) => void, inherited: ToldGame[] = []) {
    this.#tell = tell;
    this.#inherited = inherited;
  }

  /** Watches until its thread ends. */
  start(): void {
    setInterval(() => this.#lookAtProcesses(), PROCESS_POLL_MS);
    this.#lookAtProcesses();
  }

  #lookAtProcesses(): void {
    const before = this.#processes;
    this.#processes = new Map();
    for (const listed of listProcesses().filter(({ executable }) => isGameExecutable(executable))) {
      const key = `${listed.pid} ${listed.createTime}`;
      this.#processes.set(key, before.has(key) ? before.get(key) : describe(listed));
    }
    const running = [...this.#processes.values()].filter(isDef);
    for (const process of running)
      if (process.hasOverlays)
        process.misses = findWindowByPid(win32(), process.game.pid) ? 0 : process.misses + 1;
    for (const { classId, pid } of this.#inherited.splice(0)) {
      const process = running.find(({ game }) => game.classId === classId && game.pid === pid);
      if (process) this.#adopt(process);
      else this.#tell({ kind: 'exit', classId });
    }
    for (const [classId, { process, following }] of this.#reported) {
      const isReplaced =
        hasHung(process) && running.some(({ game, misses }) => game.classId === classId && misses === 0);
      if (running.includes(process) && !isReplaced) continue;
      clearInterval(following);
      this.#reported.delete(classId);
      this.#tell({ kind: 'exit', classId });
    }
    for (const process of running) {
      if (this.#reported.has(process.game.classId) || hasHung(process)) continue;
      this.#tell({ kind: 'launch', game: process.game });
      this.#adopt(process);
    }
  }

  #adopt(process: GameProcess): void {
    const { game, hasOverlays } = process;
    this.#reported.set(game.classId, { process, following: hasOverlays ? this.#follow(game) : undefined });
  }

  #follow({ pid, classId }: FoundGame): NodeJS.Timeout {
    const follower = new WindowFollower(pid);
    let told: GameWindow | undefined;
    return setInterval(() => {
      const hadWindow = follower.hasWindow;
      const window = follower.look();
      if (window && !isDeepStrictEqual(window, told)) this.#tell({ kind: 'window', classId, window });
      told = window;
      // Most likely the game has ended, and what follows a match should not wait for the next poll.
      if (hadWindow && !follower.hasWindow) this.#lookAtProcesses();
    }, WINDOW_POLL_MS);
  }
}

/**
 * After a match its process may hang on without a window. It gives way to one that has a window, and is not told again
 * when that ends.
 */
function hasHung({ misses }: GameProcess): boolean {
  return misses >= MISSES_OF_HUNG_GAME;
}

function describe({ pid, executable }: ListedProcess): GameProcess | undefined {
  const { fullPath: path, commandLine, isElevated } = describeProcess(pid);
  const known = identifyGame(executable, path);
  if (!known) return undefined;
  const { classId, name, hasOverlays } = known;
  return { game: { classId, name, pid, path, commandLine, isElevated }, hasOverlays, misses: 0 };
}
