// The app's watch for games, for an app that runs on Linux: it tells its news as lines of JSON.
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';

const watch = new Worker(join(import.meta.dirname, 'game-watch.windows.fixture.mjs'));
watch.on('message', (news) => process.stdout.write(`${JSON.stringify(news)}\n`));
process.stdin.on('close', () => process.exit()).resume();
