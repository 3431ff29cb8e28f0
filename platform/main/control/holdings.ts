import { EventEmitter } from 'node:events';
import { setImmediate } from 'node:timers/promises';
import { Emitter } from '@corvantile/framework/emitter';
import { MovableClock } from '../clock/movable-clock';
import { Session } from '../runtime/browser-host/devtools/session';

/** How many there are of each kind. */
export type Tally = Record<string, number>;

/** What the main process keeps alive. The kinds are for a person who wonders what has grown. */
export interface Holdings {
  heapBytes: number;
  /** On our emitters (and so on the event bus), on the lines to the browser, and on Node's emitters, by class. */
  listeners: Tally;
  /** The timers of all clocks, and Node's own, by what they will run. */
  timers: Tally;
}

/** After a full collection. It searches the heap, so the app keeps no books for it and nothing escapes the count. */
export async function measureHoldings(): Promise<Holdings> {
  const [emitters, sessions, nodeEmitters] = [
    await instancesOf<Emitter<object>>(Emitter),
    await instancesOf<Session>(Session),
    await instancesOf<EventEmitter>(EventEmitter),
  ];
  const listeners: Tally = {};
  for (const source of [...emitters, ...sessions])
    count(listeners, source.constructor.name, source.listenerCount());
  for (const source of nodeEmitters.filter(isWhole))
    for (const name of source.eventNames())
      count(listeners, source.constructor.name, source.listenerCount(name));

  const clocks = emitters.flatMap((source: object) => (source instanceof MovableClock ? source : []));
  const timers: Tally = {};
  for (const { ms, run } of clocks.flatMap(({ waits }) => waits))
    count(timers, `${ms} ms: ${beginningOf(run)}`);
  for (const { _onTimeout } of await nodeTimers()) count(timers, `Node's: ${beginningOf(_onTimeout)}`);

  // What finalizers have let go of meanwhile goes with one more search, which collects like the others.
  await setImmediate();
  await instancesOf(Session);
  return { heapBytes: process.memoryUsage().heapUsed, listeners, timers };
}

function count(tally: Tally, kind: string, more = 1): void {
  tally[kind] = (tally[kind] ?? 0) + more;
}

const beginningOf = (run: unknown) => String(run).replace(/\s+/g, ' ').slice(0, 100);

/** Some libraries, and the tests' doubles, make objects that an emitter's constructor has never seen. */
const isWhole = (emitter: EventEmitter) => Boolean(Reflect.get(emitter, '_events'));

interface NodeTimer {
  _destroyed: boolean;
  _onTimeout: unknown;
}

/** Also those that keep no process alive, of which Node gives no list. */
async function nodeTimers(): Promise<NodeTimer[]> {
  const sample = setTimeout(() => {});
  clearTimeout(sample);
  const timers = await instancesOf<NodeTimer>(sample.constructor);
  return timers.filter((timer) => !timer._destroyed);
}

async function instancesOf<Instance extends object>({
  prototype,
}: {
  prototype: Instance;
}): Promise<Instance[]> {
  const inspector = new (await import('node:inspector/promises')).Session();
  // The inspector reaches our values only through the global object.
  const search = { prototype, found: [] as Instance[] };
  Reflect.set(globalThis, 'heapSearch', search);
  inspector.connect();
  try {
    const { result } = await inspector.post('Runtime.evaluate', { expression: 'heapSearch.prototype' });
    const { objects } = await inspector.post('Runtime.queryObjects', { prototypeObjectId: result.objectId! });
    await inspector.post('Runtime.callFunctionOn', {
      objectId: objects.objectId,
      functionDeclaration: 'function () { heapSearch.found = this; }',
    });
    // The prototypes of subclasses are found too.
    return search.found.filter((found) => !Object.hasOwn(found, 'constructor'));
  } finally {
    inspector.disconnect();
    Reflect.deleteProperty(globalThis, 'heapSearch');
  }
}
