/*
 * Connects a Windows program that wants a browser with the one on Linux. The program starts
 * `browser-main.cjs` in the browser's place, which connects to the server here and sends its
 * arguments, then the debugging messages. Each connection gets a browser process of its own, and
 * file names are rewritten in both directions on the way.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { type AddressInfo, createServer, type Socket } from 'node:net';
import { type Readable, Transform, type Writable } from 'node:stream';
import {
  BROWSER_VARIABLE,
  findBrowser,
} from '@corvantile/platform/runtime/browser-host/browser/find-browser';
import { provideWindowsProgram } from '../package/windows-program';
import { fromRoot } from '../project';
import { provideForWine } from './wine';
import type { WineComputer } from './wine-computer';

/** Lets the programs of a Wine computer use this system's browser. Gives what their environment needs for that. */
export async function serveBrowser(computer: WineComputer): Promise<Disposable & { env: NodeJS.ProcessEnv }> {
  const program = provideWindowsProgram({ name: 'browser', main: fromRoot('tools/wine/browser-main.cjs') });
  const server = createServer({ noDelay: true }, (socket) => startBrowser(computer, socket));
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;
  return {
    env: { [BROWSER_VARIABLE]: computer.nameOf(provideForWine(program)), BROWSER_PORT: String(port) },
    [Symbol.dispose]: () => void server.close(),
  };
}

/** The first message holds the arguments. */
function startBrowser(computer: WineComputer, socket: Socket): void {
  const messages = socket.pipe(inMessages((message) => toLinux(computer, message)));
  messages.once('data', (args: Buffer) => {
    const child = spawn(findBrowser()!, argumentsFor(computer, args), {
      env: computer.env,
      stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
    });
    const [input, output] = child.stdio.slice(3) as [Writable, Readable];
    // Joined while the first message is still being handled, so that commands right behind it
    // reach the browser.
    messages.pipe(input.on('error', () => {}));
    output.pipe(inMessages((message) => toWindows(computer, message))).pipe(socket);
    // Whichever side ends first takes the other along.
    child.on('exit', () => socket.end());
    socket.on('close', () => child.kill('SIGKILL'));
  });
  socket.on('error', () => {});
}

function argumentsFor(computer: WineComputer, message: Buffer): string[] {
  // Cuts off the zero byte, which `inMessages` leaves on each message.
  const args = JSON.parse(message.toString().slice(0, -1)) as string[];
  // A second way in, for tests of an app that has no control line.
  const own = ['--remote-debugging-port=0', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])];
  // Of `--user-data-dir=C:\a\b` all up to the `=` stays, and the rest becomes `/a/b` below the
  // drive's folder.
  const withFile = /(?<==)[A-Z]:\\.*/;
  return [...own, ...args.map((argument) => argument.replace(withFile, (name) => computer.fileOf(name)))];
}

/** A stream of messages that each end with a zero byte, changed one by one. */
function inMessages(change: (message: string) => string): Transform {
  let unfinished: Buffer[] = [];
  return new Transform({
    transform(chunk: Buffer, _encoding, done) {
      let start = 0;
      // With `a` kept from before, the chunk `b\0c\0d` gives `ab\0` and `c\0`, and `d` waits for
      // the next chunk.
      for (let end; (end = chunk.indexOf(0, start)) >= 0; start = end + 1) {
        const message = Buffer.concat([...unfinished, chunk.subarray(start, end + 1)]);
        unfinished = [];
        // Byte for byte, since only what is plain ASCII changes.
        this.push(Buffer.from(change(message.toString('latin1')), 'latin1'));
      }
      unfinished.push(chunk.subarray(start));
      done();
    },
  });
}

/**
 * The download path is a JSON string with doubled backslashes, so it is parsed before its
 * translation and quoted again after.
 */
function toLinux(computer: WineComputer, message: string): string {
  return message
    .replaceAll('file:///C:/', `file://${computer.drive}/`)
    .replaceAll('file:///Z:/', 'file:///')
    .replace(/(?<="downloadPath":)"[A-Z]:.*?"/, (name) => JSON.stringify(computer.fileOf(JSON.parse(name))));
}

function toWindows(computer: WineComputer, message: string): string {
  return message
    .replaceAll(`file://${computer.drive}/`, 'file:///C:/')
    .replaceAll(/file:\/\/\/(?!C:\/)/g, 'file:///Z:/');
}
