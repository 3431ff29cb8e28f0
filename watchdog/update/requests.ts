import { createHash } from 'node:crypto';

export const REQUEST_TIMEOUT_MS = 30_000;
const PROGRESS_INTERVAL_MS = 5000;

// Without compression, Content-Length counts the same bytes as we do.
const HEADERS = { 'User-Agent': 'corvantile-ow-electron', 'Accept-Encoding': 'identity' };

export interface Download {
  pieces: Uint8Array[];
  size: number;
  sha512: string;
}

/** The body of the feed, within the time limit. */
export function fetchWithTimeout(address: string, timeoutMs: number): Promise<string> {
  const reason = `fetch timeout (no response for ${address} in ${timeoutMs}ms)`;
  return request(address, { timeoutMs, reason }, (response) => response.text());
}

/** Watches a download. Each of these ends it by throwing. */
export interface DownloadWatch {
  /** Hears the size once it is announced, before anything is loaded. */
  onSize(size: number): void;
  /** Hears every few seconds how much there is. */
  onProgress(progress: string): void;
}

/** Keeps the installer in memory, so that nothing unverified reaches the disk. */
export function downloadToMemory(
  address: string,
  timeoutMs: number,
  watch: DownloadWatch,
): Promise<Download> {
  const reason = `download timeout (no data for ${timeoutMs}ms)`;
  return request(address, { timeoutMs, reason }, (response, onData) => receive(response, onData, watch));
}

async function request<Result>(
  address: string,
  idle: { timeoutMs: number; reason: string },
  read: (response: Response, onData: () => void) => Promise<Result>,
): Promise<Result> {
  const abort = new AbortController();
  const idleTimer = setTimeout(() => abort.abort(new Error(idle.reason)), idle.timeoutMs);
  try {
    const response = await fetch(address, { headers: HEADERS, signal: abort.signal });
    if (!response.ok) throw new Error(`HTTP ${response.status} for ${address}`);
    return await read(response, () => idleTimer.refresh());
  } finally {
    clearTimeout(idleTimer);
  }
}

async function receive(response: Response, onData: () => void, watch: DownloadWatch): Promise<Download> {
  onData();
  const expected = Number(response.headers.get('content-length')) || 0;
  watch.onSize(expected);
  const reportProgress = progressReporter(expected, watch.onProgress);
  const digest = createHash('sha512');
  const pieces: Uint8Array[] = [];
  let size = 0;
  try {
    for await (const piece of (response.body ?? []) as AsyncIterable<Uint8Array>) {
      onData();
      size += piece.length;
      if (expected > 0 && size > expected) {
        throw new Error(`server sent more bytes than Content-Length (${expected}) promised`);
      }
      pieces.push(piece);
      digest.update(piece);
      reportProgress(size);
    }
  } catch (error) {
    // A connection that breaks off is a bare TypeError; the count below says more.
    if (!(error instanceof TypeError && size < expected)) throw error;
  }
  if (expected > 0 && size !== expected) throw new Error(`server sent ${size} bytes, expected ${expected}`);
  return { pieces, size, sha512: digest.digest('base64') };
}

function progressReporter(expected: number, onProgress: (progress: string) => void): (size: number) => void {
  let reportedAt = performance.now();
  return (size) => {
    if (performance.now() - reportedAt <= PROGRESS_INTERVAL_MS) return;
    const share = expected > 0 ? `/${expected} (${Math.round((size / expected) * 100)}%)` : '';
    onProgress(`${size}${share}`);
    // Only now, for that may have taken long.
    reportedAt = performance.now();
  };
}
