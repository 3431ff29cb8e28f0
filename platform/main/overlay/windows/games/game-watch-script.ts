// The thread that watches for games; `windowsGames` starts it. A process list takes too long for the main thread.
import { parentPort } from 'node:worker_threads';
import { GameWatch } from './game-watch';

new GameWatch((news) => parentPort?.postMessage(news)).start();
