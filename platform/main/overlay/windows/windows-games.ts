import { Worker } from 'node:worker_threads';
import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Timers } from '@corvantile/framework/time/waits';
import type { GameRegister, GameSource, GameWindow } from '../game-source.types';
import type { GameNews, ToldGame } from './games/game-watch';

const RESTART_PAUSE_MS = 5000;

/**
 * The games of a Windows PC, as a thread that runs `game-watch-script.ts` sees them. One that fails is replaced, and
 * the next goes on with the games that were told already: a match must not seem to end and begin again.
 */
export function windowsGames(script: string, clock: Timers, onFailure: (error: unknown) => void): GameSource {
  return (register) => {
    const told = new Map<number, ToldGame & { window?: GameWindow }>();
    let running: Disposable;

    function hear(news: GameNews): void {
      if (news.kind === 'launch') told.set(news.game.classId, news.game);
      else if (news.kind === 'window')
        told.set(news.classId, { ...told.get(news.classId)!, window: news.window });
      else told.delete(news.classId);
      writeDown(news, register);
    }

    function onError(error: unknown): void {
      running = clock.after(RESTART_PAUSE_MS, start);
      // Nobody would notice the player turn to another program, and the overlays would lie over that.
      for (const { classId, window } of told.values())
        if (window) register.setWindow(classId, { ...window, focused: false });
      onFailure(error);
    }

    function start(): void {
      const thread = new Worker(script, { workerData: [...told.values()] });
      // Its last news may come after its error, but never after its exit.
      thread.on('message', hear).on('error', (error) => thread.once('exit', () => onError(error)));
      thread.unref();
      running = toDisposable(() => void thread.off('message', hear).terminate());
    }

    start();
    return toDisposable(() => dispose(running));
  };
}

export function writeDown(news: GameNews, register: GameRegister): void {
  if (news.kind === 'launch') register.launch(news.game);
  else if (news.kind === 'window') register.setWindow(news.classId, news.window);
  else register.exit(news.classId);
}
