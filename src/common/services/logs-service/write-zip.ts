import { createWriteStream } from 'node:fs';
import { open } from 'node:fs/promises';
import { addAbortSignal } from 'node:stream';
import { finished, pipeline } from 'node:stream/promises';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { Logger } from '@corvantile/framework/log-levels';
import type { ZipFile } from 'yazl';
import { hasErrorCode } from '../../core/files/files';

const STRONGEST_COMPRESSION = 9;

export interface ArchiveEntry {
  /** Inside the archive, with forward slashes. */
  name: string;
  source: string;
}

/** Streams one file after another, so neither memory nor open files grow with the archive. */
export async function writeZip(path: string, entries: ArchiveEntry[], logger: Logger): Promise<void> {
  const yazl = await import('yazl');
  const zip = new yazl.ZipFile();
  const failure = new AbortController();
  const { signal } = failure;
  // The first failure brings the other streams down; only that one is worth telling.
  const failWith = (line: string) => (error: unknown) => {
    if (signal.aborted) return;
    logger.error(line, getErrorMessage(error));
    failure.abort(error);
  };

  zip.on('error', failWith('zipLogs:finalize_error'));
  const written = pipeline(zip.outputStream, createWriteStream(path), { signal }).catch(
    failWith('createWriteStream:error'),
  );
  try {
    for (const entry of entries) await addFile(zip, entry, signal);
    zip.end();
  } catch (error) {
    failWith('zipLogs:error')(error);
  }
  await written;
  signal.throwIfAborted();
}

async function addFile(zip: ZipFile, { name, source }: ArchiveEntry, signal: AbortSignal): Promise<void> {
  await using file = await openIfPresent(source);
  if (!file) return;
  const { size, mtime } = await file.stat();
  const options = { mtime, compressionLevel: STRONGEST_COMPRESSION };
  if (size === 0) return zip.addBuffer(Buffer.alloc(0), name, options);

  // A log that is written as fast as it is read has no end, so it is cut at the size that it has now.
  const content = addAbortSignal(signal, file.createReadStream({ start: 0, end: size - 1 }));
  zip.addReadStream(content, name, options);
  await finished(content);
}

/** Logs are rotated and dumps cleared away at any time, also between the listing and now. */
function openIfPresent(path: string) {
  return open(path).catch((error: unknown) => {
    if (hasErrorCode(error, 'ENOENT')) return null;
    throw error;
  });
}
