// The thread that watches for games; `windowsGames` starts it. A process list takes too long for the main thread.
import { parentPort } from 'node:worker_threads';
import { usePhysicalPixels } from '../../../system/native/own-windows';
import { GameWatch } from './game-watch';

usePhysicalPixels();
new GameWatch((news) => parentPort?.postMessage(news)).start();
