/*
 * Times a log line three ways in one temporary folder: through the app's own logger, as a finished
 * string to a plain file stream, and through pino with rotation. The three share one loop, and its
 * clock stops only once the writer has been closed, so lines still in a buffer are paid for.
 * Rounds alternate between the three, and the folder is removed when the script ends.
 */
import { once } from 'node:events';
import { createWriteStream, mkdtempDisposableSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { LogFolder } from '@corvantile/common/core/logger/log-folder';
import { getLogger, startCategoryLogs } from '@corvantile/common/core/logger/logger';
import { type DestinationStream, pino } from 'pino';
import { medians, printRatio } from './figures';

const LINES = 100_000;
const BURST = 100;
const DETAILS = { phase: 'ChampSelect', queue: 420, allies: [1, 2, 3, 4] };

const rollingFile = createRequire(import.meta.url)('pino-roll') as (
  options: object,
) => Promise<DestinationStream & NodeJS.WritableStream>;
using folder = mkdtempDisposableSync(join(tmpdir(), 'corvantile-'));

/** Microseconds a line, until the last one is in the file. */
async function perLine(write: (index: number) => void, finish: () => Promise<unknown>): Promise<number> {
  const startedAt = performance.now();
  for (let index = 0; index < LINES; index++) {
    write(index);
    if (index % BURST === 0) await setImmediate();
  }
  await finish();
  return ((performance.now() - startedAt) * 1000) / LINES;
}

const { ours, bare, known } = await medians(5, {
  ours() {
    const logs = new LogFolder(folder.path);
    startCategoryLogs('info', (baseName, config) =>
      logs.open({ baseName, maxSizeBytes: config.archiveAboveSize, maxTotalFiles: config.maxArchiveFiles }),
    );
    const logger = getLogger('Bench');
    return perLine(
      (index) => logger.info('state changed', index, DETAILS),
      () => logs.closeAllLoggers(),
    );
  },
  bare() {
    const file = createWriteStream(join(folder.path, 'bare.log'));
    // Built once, outside the clock, so this way pays for writing but not for formatting. The
    // stream truncates bare.log when a new round opens it.
    const line = `${new Date().toISOString()} [INFO] [Bench] › state changed 50000 ${JSON.stringify(DETAILS)}\n`;
    return perLine(
      () => file.write(line),
      () => once(file.end(), 'close'),
    );
  },
  async known() {
    const file = await rollingFile({ file: join(folder.path, 'pino'), size: '10m', minLength: 4096 });
    const logger = pino({ base: { name: 'Bench' }, timestamp: pino.stdTimeFunctions.isoTime }, file);
    // Opening the file is awaited here, to keep it out of the time per line.
    await once(file, 'ready');
    // With 100,000 lines, 250 ms gives 250 * 1000 / 100,000 = 2.5 µs a line.
    return perLine(
      (index) => logger.info(DETAILS, 'state changed %d', index),
      () => (file.end(), once(file, 'close')),
    );
  },
});
printRatio('a log line', 'µs', ours, { name: 'a finished line to the bare file writer', value: bare });
printRatio('a log line', 'µs', ours, { name: 'pino with rotation', value: known, aim: 1 });
