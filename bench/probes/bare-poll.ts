// The least that following a game costs: one request a second over a kept connection, and parsing the answer.
// Prints the percent of one core, then the size of a record.

import { Agent, get } from 'node:https';
import { text } from 'node:stream/consumers';
import { setTimeout as delay } from 'node:timers/promises';

const [url = '', seconds] = process.argv.slice(2);
const agent = new Agent({ keepAlive: true, rejectUnauthorized: false });

async function poll(): Promise<number> {
  const record = await new Promise<string>((resolve, reject) => {
    get(url, { agent }, (response) => resolve(text(response))).on('error', reject);
  });
  JSON.parse(record);
  return record.length;
}

// As often as the app has polled before it is measured.
let size = 0;
for (let warmUps = 0; warmUps < 20; warmUps++) size = await poll();
const [cpuBefore, startedAt] = [process.cpuUsage(), performance.now()];
while (performance.now() - startedAt < Number(seconds) * 1000) await delay(1000).then(poll);
const { user, system } = process.cpuUsage(cpuBefore);
console.log((user + system) / 10 / (performance.now() - startedAt), size);
agent.destroy();
