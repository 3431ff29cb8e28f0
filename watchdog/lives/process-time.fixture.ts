/** A process on a computer on which only one works at a time, and none but the sleeping lets time pass. */
export interface LifeProcess {
  readonly pid: number;
  readonly name: string;
  isAlive: boolean;
  /** Its exit code; null when it was killed. */
  readonly ended: Promise<number | null>;
}

interface Sleeper {
  at: number;
  process: LifeProcess;
  wake: () => void;
}

/** Runs real code in made-up processes: the same life always takes the same course. */
export class ProcessTime {
  now = Date.UTC(2026, 0, 5, 18);
  readonly processes = new Map<number, LifeProcess>();
  #sleepers: Sleeper[] = [];
  #working: LifeProcess | undefined;
  #rest = () => {};
  #fault: unknown;
  readonly #enders = new Map<LifeProcess, (exitCode: number | null) => void>();

  get working(): LifeProcess | undefined {
    return this.#working;
  }

  start(name: string, work: () => Promise<number | void>): LifeProcess {
    const { promise: ended, resolve } = Promise.withResolvers<number | null>();
    const process: LifeProcess = { pid: 100 + this.processes.size, name, isAlive: true, ended };
    this.processes.set(process.pid, process);
    this.#enders.set(process, resolve);
    const begin = () =>
      void work()
        .then((code) => code ?? 0)
        .then((code) => process.isAlive && this.#end(process, code))
        .catch((error: unknown) => (this.#fault ??= error))
        .then(() => this.#rest());
    this.#sleepers.push({ at: this.now, process, wake: begin });
    return process;
  }

  kill(process: LifeProcess): void {
    if (process.isAlive) this.#end(process, null);
  }

  /** Ends the life, whatever the code that led to this makes of failures. */
  fail(what: string): void {
    this.#fault ??= new Error(what);
  }

  /** For the process that works. One that is killed meanwhile never wakes up. */
  sleep(ms: number): Promise<void> {
    const process = this.#working!;
    return new Promise((wake) => {
      this.#sleepers.push({ at: this.now + ms, process, wake });
      this.#rest();
    });
  }

  /** For the process that works. */
  async endOf(other: LifeProcess): Promise<number | null> {
    while (other.isAlive) await this.sleep(100);
    return other.ended;
  }

  async pass(ms: number): Promise<void> {
    for (const end = this.now + ms; ;) {
      this.#sleepers = this.#sleepers.filter(({ process }) => process.isAlive);
      const next = this.#sleepers.reduce<Sleeper | undefined>(
        (first, one) => (first && first.at <= one.at ? first : one),
        undefined,
      );
      if (!next || next.at > end) {
        this.now = end;
        return;
      }
      this.#sleepers.splice(this.#sleepers.indexOf(next), 1);
      this.now = Math.max(this.now, next.at);
      this.#working = next.process;
      await new Promise<void>((rest) => {
        this.#rest = rest;
        next.wake();
      });
      this.#working = undefined;
      if (this.#fault) throw this.#fault;
    }
  }

  #end(process: LifeProcess, exitCode: number | null): void {
    process.isAlive = false;
    this.#enders.get(process)?.(exitCode);
  }
}
