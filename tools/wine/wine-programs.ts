/*
 * Starts scripts under Wine and talks to them over a local socket in place of pipes. The server
 * must listen first, because its port goes to the program in `STREAMS_PORT`. There
 * `socket-streams.cjs`, loaded before the script, connects to it. Lines that the script prints
 * then reach `onLine`, and what is written here becomes its input.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { createInterface } from 'node:readline';
import { PassThrough } from 'node:stream';
import type { ProgramEnd, Programs } from '@corvantile/platform/system/programs/programs.types';
import { fromRoot } from '../project';
import type { WindowsNode } from './wine';

/** Lets a Linux process start our scripts as Windows programs. */
export function winePrograms({ command: [wine, node], env }: WindowsNode): Pick<Programs, 'startScript'> {
  return {
    startScript(script, args, { onLine = () => {} } = {}) {
      // Holds what is written before the program has connected.
      const input = new PassThrough();
      const server = createServer({ noDelay: true }, (socket) => {
        // One program makes one connection, so no more are taken.
        server.close();
        input.pipe(socket.on('error', () => {}));
        createInterface({ input: socket })
          .on('line', onLine)
          .on('error', () => {});
      }).listen(0, '127.0.0.1');
      const spawned = once(server, 'listening').then(() => {
        const options = ['--require', fromRoot('tools/wine/socket-streams.cjs')];
        return spawn(wine, [node!, ...options, script, ...args], {
          env: { ...env, STREAMS_PORT: String((server.address() as AddressInfo).port) },
          stdio: 'ignore',
        });
      });
      // Called before the program has been started, it waits for the start and kills then.
      const kill = () => void spawned.then((child) => child.kill('SIGKILL'));
      return {
        pid: undefined,
        started: spawned.then(() => true),
        ended: spawned
          .then((child) => once(child, 'exit'))
          .then(([exitCode]): ProgramEnd => (server.close(), { exitCode })),
        write: (data) => void input.write(data),
        kill,
        [Symbol.dispose]: kill,
      };
    },
  };
}
