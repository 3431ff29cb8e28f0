import { EventEmitter } from 'node:events';
import { setImmediate } from 'node:timers/promises';
import { Emitter } from '@corvantile/framework/emitter';
import { MovableClock } from '../clock/movable-clock';
import { Session } from '../runtime/browser-host/devtools/session';

/** What the main process keeps alive. */
export interface Holdings {
  heapBytes: number;
  /** On our emitters (and so on the event bus), on the lines to the browser, and on Node's emitters. */
  listeners: number;
  /** Of all clocks, and Node's own. */
  timers: number;
}

/** After a full collection. It searches the heap, so the app keeps no books for it and nothing escapes the count. */
export async function measureHoldings(): Promise<Holdings> {
  const [emitters, sessions, nodeEmitters] = [
    await instancesOf<Emitter<object>>(Emitter),
    await instancesOf<Session>(Session),
    await instancesOf<EventEmitter>(EventEmitter),
  ];
  const listeners = sum([
    ...[...emitters, ...sessions].map((source) => source.listenerCount()),
    ...nodeEmitters
      .filter(isWhole)
      .flatMap((source) => source.eventNames().map((name) => source.listenerCount(name))),
  ]);
  const clocks = emitters.flatMap((source: object) => (source instanceof MovableClock ? source : []));
  const timers = sum(clocks.map(({ timerCount }) => timerCount)) + (await countNodeTimers());
  // What finalizers have let go of meanwhile goes with one more search, which collects like the others.
  await setImmediate();
  await instancesOf(Session);
  return { heapBytes: process.memoryUsage().heapUsed, listeners, timers };
}

/** Some libraries, and the tests' doubles, make objects that an emitter's constructor has never seen. */
const isWhole = (emitter: EventEmitter) => Boolean(Reflect.get(emitter, '_events'));

const sum = (counts: number[]) => counts.reduce((total, count) => total + count, 0);

/** Also those that keep no process alive, of which Node gives no list. */
async function countNodeTimers(): Promise<number> {
  const sample = setTimeout(() => {});
  clearTimeout(sample);
  const timers = await instancesOf<{ _destroyed: boolean }>(sample.constructor);
  return timers.filter((timer) => !timer._destroyed).length;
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
