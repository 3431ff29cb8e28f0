import { Worker } from 'node:worker_threads';
import { toDisposable } from '@corvantile/framework/disposable';
import type { GameRegister, GameSource } from '../game-source.types';
import type { GameNews } from './games/game-watch';

/** The games of a Windows PC, as a thread that runs `game-watch-script.ts` sees them. */
export function windowsGames(script: string): GameSource {
  return (register) => {
    const thread = new Worker(script).on('message', (news: GameNews) => writeDown(news, register));
    thread.unref();
    return toDisposable(() => void thread.removeAllListeners('message').terminate());
  };
}

export function writeDown(news: GameNews, register: GameRegister): void {
  if (news.kind === 'launch') register.launch(news.game);
  else if (news.kind === 'window') register.setWindow(news.classId, news.window);
  else register.exit(news.classId);
}
