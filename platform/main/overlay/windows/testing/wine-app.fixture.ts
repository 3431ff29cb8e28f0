/*
 * Starts the overlay app in a child process and lets a test call its commands as if they were
 * local async methods. A call sends an id with the command's name and arguments, and the answer
 * with that id settles the promise kept for it. The app's processes are found by the unique home
 * folder that they carry, which is how a test signals one part and how disposal clears away the
 * rest.
 */
import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import { join } from 'node:path';
import { killIfAlive, processesMentioning } from '../../../../../e2e/harness/processes';
import type { WineAppCommands } from './wine-app-main.fixture';
import type { WineDesktop } from './wine-desktop.fixture';

type Answer = [id: number, outcome: { result?: unknown; error?: string }];

/**
 * Tried on whole command lines. The browser pattern refuses a line with `--type=`, which
 * Chromium's helper processes carry, while the page pattern asks for the renderer among those.
 */
const PARTS = {
  app: /wine-app-main/,
  watch: /game-news\.windows/,
  presenter: /presenter\.windows/,
  /** The one that draws the overlays. */
  browser: /^(?!.*--type=).*--user-data-dir=\S*-Offscreen/,
  page: /--type=renderer.*--user-data-dir=\S*-Offscreen/,
};
export type AppPart = keyof typeof PARTS;

/** `wine-app-main.fixture.ts` as a process of its own, so that it can be frozen and killed like the rest. */
export class WineApp implements AsyncDisposable {
  /** Every process of this app has it in its command line or its environment. */
  readonly home: string;
  readonly #child: ChildProcess;
  readonly #calls = new Map<number, PromiseWithResolvers<unknown>>();

  private constructor({ screen, scripts }: WineDesktop) {
    this.home = mkdtempSync(join(screen.folder, 'app-'));
    this.#child = fork(join(import.meta.dirname, 'wine-app-main.fixture.ts'), [scripts], {
      execArgv: ['--import', 'tsx'],
      env: { ...screen.node.env, XDG_CONFIG_HOME: this.home, CORVANTILE_HEADLESS: '1' },
    });
  }

  static async start(desktop: WineDesktop): Promise<WineApp> {
    const app = new WineApp(desktop);
    // The first message is the plain word `ready`, not an answer, so the listener that unpacks
    // answers is added only afterwards.
    await once(app.#child, 'message');
    app.#child.on('message', ([id, { result, error }]: Answer) => {
      if (error) app.#calls.get(id)?.reject(new Error(error));
      else app.#calls.get(id)?.resolve(result);
    });
    return app;
  }

  call<Name extends keyof WineAppCommands>(
    name: Name,
    ...args: Parameters<WineAppCommands[Name]>
  ): Promise<Awaited<ReturnType<WineAppCommands[Name]>>> {
    // Entries are never removed from the map, so its size is always an unused id: 0 for the first
    // call, 1 for the second.
    const [id, call] = [this.#calls.size, Promise.withResolvers<unknown>()];
    this.#calls.set(id, call);
    this.#child.send([id, name, args]);
    return call.promise as never;
  }

  pidsOf(part: AppPart): number[] {
    const all = processesMentioning(this.home);
    return all.filter(({ commandLine }) => PARTS[part].test(commandLine)).map(({ pid }) => pid);
  }

  signal(part: AppPart, signal: NodeJS.Signals): void {
    const pids = this.pidsOf(part);
    // Without this a test could go on as if it had frozen or killed something.
    if (pids.length === 0) throw new Error(`no ${part} runs`);
    for (const pid of pids) process.kill(pid, signal);
  }

  async [Symbol.asyncDispose](): Promise<void> {
    const ours = () => processesMentioning(this.home);
    // Looks again after each round, because a process may have started another one meanwhile and a
    // killed one takes a moment to go.
    for (let left = ours(); left.length > 0; left = ours()) {
      for (const { pid } of left) killIfAlive(pid);
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }
}
