// The thread that watches for games; `windowsGames` starts it. A process list takes too long for the main thread.
import { parentPort, workerData } from 'node:worker_threads';
import { GameWatch, type ToldGame } from './game-watch';

new GameWatch((news) => parentPort?.postMessage(news), workerData as ToldGame[] | undefined).start();
