import { createHmac } from 'node:crypto';
import { once } from 'node:events';
import { closeSync, constants, openSync, rmSync } from 'node:fs';
import { connect, createServer, type Server, type Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { parseJson } from '@corvantile/framework/text/json';
import { isolated } from '../isolated';
import { readOrCreateSecret } from './secret-file';

const HAND_OVER_LIMIT_MS = 5000;
const MAX_HAND_OVER_LENGTH = 1024 * 1024;
const ATTEMPTS = 10;
const RETRY_MS = 100;
const TAKEN = 'taken';
/** libuv's flag for a file that is shared with nobody; it has effect on Windows only. */
const EXCLUSIVE = process.platform === 'win32' ? 0x10000000 : 0;

/**
 * The lock is a listening socket, and on Windows also a file, which the system frees however the process ends. A later start
 * hands its arguments over on it, with a proof that it runs as the same user.
 */
export class SingleInstance {
  readonly #userData: string;
  readonly #onSecondStart: (argv: string[]) => void;
  #held: { server: Server; lockFile: number | undefined } | undefined;

  constructor(userData: string, onSecondStart: (argv: string[]) => void) {
    this.#userData = userData;
    this.#onSecondStart = onSecondStart;
  }

  async request(argv: readonly string[]): Promise<boolean> {
    const secret = readOrCreateSecret(join(this.#userData, 'instance-key'));
    const derive = (purpose: string) =>
      createHmac('sha256', secret).update(`${purpose} ${this.#userData}`).digest('hex');
    const address = socketAddress(`corvantile-${derive('address').slice(0, 24)}`);
    const proof = derive('proof');

    // The holder may be just beginning or ending, and not take our call.
    for (let attempt = 0; attempt < ATTEMPTS && !this.#held; attempt++) {
      if (attempt > 0) await delay(RETRY_MS);
      await this.#acquire(address, proof);
      if (!this.#held && (await handOver(address, JSON.stringify({ proof, argv })))) return false;
    }
    return this.#held !== undefined;
  }

  release(): void {
    if (!this.#held) return;
    const { server, lockFile } = this.#held;
    this.#held = undefined;
    if (lockFile !== undefined) closeSync(lockFile);
    server.close();
  }

  async #acquire(address: string, proof: string): Promise<void> {
    const lockFile = holdLockFile(join(this.#userData, 'lockfile'));
    if (lockFile === 'busy') return;
    const server = await listen(address, (socket) => this.#takeOver(socket, proof));
    if (server) this.#held = { server, lockFile };
    else if (lockFile !== undefined) closeSync(lockFile);
  }

  #takeOver(socket: Socket, proof: string): void {
    let text = '';
    socket.setEncoding('utf8').setTimeout(HAND_OVER_LIMIT_MS, () => socket.destroy());
    socket.on('error', () => {});
    socket.on('data', (chunk: string) => {
      text += chunk;
      if (text.length > MAX_HAND_OVER_LENGTH) return void socket.destroy();
      if (!text.endsWith('\n')) return;
      const argv = readHandOver(text, proof);
      socket.end(argv ? TAKEN : '');
      if (argv) isolated(() => this.#onSecondStart(argv));
    });
  }
}

function socketAddress(name: string): string {
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  return process.platform === 'linux' ? `\0${name}` : join(tmpdir(), name);
}

async function listen(address: string, onConnection: (socket: Socket) => void): Promise<Server | undefined> {
  const server = createServer(onConnection).listen(address);
  try {
    await once(server, 'listening');
    return server;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') return undefined;
    throw error;
  }
}

/** False when nobody is there. A holder that is too busy to answer still holds the lock, and reads it later. */
function handOver(address: string, text: string): Promise<boolean> {
  return new Promise<boolean>((resolve) => {
    const socket = connect(address, () => socket.write(`${text}\n`));
    const finish = (isTaken: boolean) => {
      resolve(isTaken);
      socket.destroy();
    };
    socket.setTimeout(HAND_OVER_LIMIT_MS, () => finish(true));
    socket.on('data', () => finish(true)).on('close', () => finish(false));
    socket.on('error', ({ code }: NodeJS.ErrnoException) => {
      // Only where the socket is a file can it outlive its holder.
      if (code === 'ECONNREFUSED' && address.startsWith('/')) rmSync(address, { force: true });
    });
  });
}

function readHandOver(text: string, expectedProof: string): string[] | undefined {
  try {
    const { proof, argv } = parseJson(text) as { proof: unknown; argv: unknown[] };
    return proof === expectedProof ? argv.map(String) : undefined;
  } catch {
    return undefined;
  }
}

/** The watchdog tries this file before a restart, to learn whether the old process has let go of everything. */
function holdLockFile(file: string): number | 'busy' | undefined {
  try {
    return openSync(file, constants.O_RDWR | constants.O_CREAT | EXCLUSIVE);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EBUSY' ? 'busy' : undefined;
  }
}
