import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { closeSync, constants, mkdirSync, openSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { connect, createServer, type Server, type Socket } from 'node:net';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { parseJson } from '@corvantile/framework/text/json';
import type { NativeCalls } from '../../../system/native/native-calls.types';
import type { Encryption } from '../../desktop.types';
import { isolated } from '../isolated';
import { keyFileEncryption } from '../protected-encryption';

const HAND_OVER_LIMIT_MS = 5000;
const MAX_HAND_OVER_LENGTH = 1024 * 1024;
/** The longest quit: after that its watchdog has ended an app that hangs. */
const PATIENCE_MS = 30_000;
const RETRY_MS = 100;
const TAKEN = 'taken';
const isWindows = process.platform === 'win32';
/** libuv's flag for a file that is shared with nobody; it has effect on Windows only. */
const EXCLUSIVE = isWindows ? 0x10000000 : 0;

/**
 * The lock lies in the user's own folder, where no other user can hold it: on Windows a file that is open, elsewhere a
 * listening socket. The system frees both however the process ends. A later start hands its arguments over, which only
 * the same user can read.
 */
export class SingleInstance {
  readonly #userData: string;
  readonly #native: Pick<NativeCalls, 'shareForeground'>;
  readonly #onSecondStart: (argv: string[]) => void;
  readonly #encryption: Encryption;
  /** The holder's socket or, on Windows, the name of its pipe. */
  readonly #address: string;
  #held: { server: Server; lockFile: number | undefined } | undefined;
  #isEnding = false;

  constructor(
    userData: string,
    native: Pick<NativeCalls, 'shareForeground'>,
    onSecondStart: (argv: string[]) => void,
  ) {
    this.#userData = userData;
    this.#native = native;
    this.#onSecondStart = onSecondStart;
    this.#encryption = keyFileEncryption(join(userData, 'instance-key'));
    this.#address = join(userData, 'instance');
  }

  async request(argv: readonly string[]): Promise<boolean> {
    mkdirSync(this.#userData, { recursive: true });
    // The holder may be just beginning or ending, and not take our call.
    for (const deadline = performance.now() + PATIENCE_MS; ;) {
      await this.#acquire();
      if (this.#held) return true;
      if ((await this.#handOver(JSON.stringify(argv))) || performance.now() > deadline) return false;
      await delay(RETRY_MS);
    }
  }

  /** Holds the lock on, but leaves a later start to wait for it: whatever that handed over now would be lost. */
  stopAnswering(): void {
    this.#isEnding = true;
  }

  release(): void {
    if (!this.#held) return;
    const { server, lockFile } = this.#held;
    this.#held = undefined;
    if (lockFile !== undefined) closeSync(lockFile);
    server.close();
  }

  async #acquire(): Promise<void> {
    const lockFile = holdLockFile(join(this.#userData, 'lockfile'));
    if (lockFile === 'busy') return;
    const address = isWindows ? this.#nameNewPipe() : this.#address;
    const server = await listen(address, (socket) => this.#takeOver(socket));
    if (server) this.#held = { server, lockFile };
    else if (lockFile !== undefined) closeSync(lockFile);
  }

  /** Everybody sees the names of pipes, and may take one once its holder has gone. So none is used again. */
  #nameNewPipe(): string {
    const name = `\\\\.\\pipe\\corvantile-${randomUUID()}`;
    try {
      writeFileSync(this.#address, name);
    } catch {
      // A later start then finds nobody to hand its arguments to, and ends all the same.
    }
    return name;
  }

  #takeOver(socket: Socket): void {
    socket.setTimeout(HAND_OVER_LIMIT_MS, () => socket.destroy());
    onLine(socket, (line) => {
      const argv = this.#unseal(line);
      if (argv === undefined || this.#isEnding) return void socket.destroy();
      socket.end(this.#seal(TAKEN));
      isolated(() => this.#onSecondStart(parseJson(argv) as string[]));
    });
  }

  /** False when nobody of ours is there. A holder that is too busy to answer still holds the lock, and reads it later. */
  #handOver(argv: string): Promise<boolean> {
    return new Promise<boolean>((resolve) => {
      const address = isWindows ? readFileSync(this.#address, 'utf8') : this.#address;
      const message = this.#seal(argv);
      // The user's click gave this right to us alone, and we are about to end.
      this.#native.shareForeground();
      const socket = connect(address, () => socket.write(message));
      const finish = (isTaken: boolean) => {
        resolve(isTaken);
        socket.destroy();
      };
      socket.setTimeout(HAND_OVER_LIMIT_MS, () => finish(true));
      onLine(socket, (line) => finish(this.#unseal(line) === TAKEN));
      socket.on('close', () => finish(false));
      socket.on('error', ({ code }: NodeJS.ErrnoException) => {
        // Only where the socket is a file can it outlive its holder.
        if (code === 'ECONNREFUSED' && !isWindows) rmSync(address, { force: true });
      });
    }).catch(() => false);
  }

  #seal(text: string): string {
    return `${Buffer.from(this.#encryption.encrypt(text)).toString('base64')}\n`;
  }

  /** Nothing for what another user has written. */
  #unseal(line: string): string | undefined {
    try {
      return this.#encryption.decrypt(Buffer.from(line, 'base64'));
    } catch {
      return undefined;
    }
  }
}

async function listen(address: string, onConnection: (socket: Socket) => void): Promise<Server | undefined> {
  // Otherwise an app that runs as administrator refuses every start that doesn't. What its pipe carries is sealed.
  const openToAll = { readableAll: isWindows, writableAll: isWindows };
  const server = createServer(onConnection).listen({ path: address, ...openToAll });
  try {
    await once(server, 'listening');
    return server;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') return undefined;
    throw error;
  }
}

function onLine(socket: Socket, take: (line: string) => void): void {
  let text = '';
  socket.setEncoding('utf8').on('error', () => {});
  socket.on('data', (chunk: string) => {
    text += chunk;
    if (text.length > MAX_HAND_OVER_LENGTH) socket.destroy();
    else if (text.endsWith('\n')) take(text);
  });
}

/** The watchdog tries this file before a restart, to learn whether the old process has let go of everything. */
function holdLockFile(file: string): number | 'busy' | undefined {
  try {
    return openSync(file, constants.O_RDWR | constants.O_CREAT | EXCLUSIVE);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EBUSY' ? 'busy' : undefined;
  }
}
