/*
 * Plays both sides of the bridge within one process: `LocalFunctions` swaps functions for numbered
 * references, `structuredClone` stands in for the channel, and `RemoteFunctions` turns the
 * references into functions that call back by number. Each use of `bothSides` builds a new pair
 * with its own table of functions. The last tests cover `published` alone, without a crossing.
 */
import { expect, expectTypeOf, test } from 'vitest';
import { type FunctionReference, IPC_ID } from './bridge-value';
import { LocalFunctions } from './local-functions';
import { IPC_IGNORE, withholdFromPages } from './markers';
import { published } from './published';
import type { Received } from './remote';
import { RemoteFunctions } from './remote-functions';

class Counter {
  constructor(readonly count: number) {}
  get double() {
    return this.count * 2;
  }
  read() {
    return this.count;
  }
}

function bothSides(dropsEmptyMembers = false) {
  const local = new LocalFunctions();
  const remote = new RemoteFunctions({
    call: async (number, args) => local.get(number)!.run(...args),
    release() {},
    dropsEmptyMembers,
  });
  // The clone throws on a function that was left in place, so a missed replacement fails the test.
  const arrive = <T>(value: unknown) => remote.restoreFunctions(structuredClone(value)) as T;
  return { local, arrive, cross: <T>(value: T) => arrive<T>(local.replaceFunctions(value)) };
}

// `JSON.parse` makes `__proto__` an own member; it must arrive as one and not become the copy's
// prototype.
test.each([
  ['collections', [new Map([['a', new Set([1])]]), Uint8Array.of(1), new Date(5), null, undefined]],
  ['a member named __proto__', JSON.parse('{"__proto__":{"admin":true}}')],
])('%s cross unchanged', (_name, value: unknown) => {
  expect(bothSides().cross(value)).toEqual(value);
});

test('functions anywhere stay callable, on their own receiver', async () => {
  const crossed = bothSides().cross({
    byName: new Map([['sum', (a: number, b: number) => a + b]]),
    counter: new Counter(3),
  });
  // Restored functions return promises although their types say number; `Promise.resolve` gives
  // both answers one type.
  const answers = [crossed.byName.get('sum')!(1, 2), crossed.counter.read()].map((answer) =>
    Promise.resolve(answer),
  );
  expect([await Promise.all(answers), crossed.counter.double]).toEqual([[3, 3], 6]);
});

test('ignored objects stay behind, pages lose empty members, and a circle is refused', () => {
  const value = { logger: IPC_IGNORE({ secret: 1 }), token: null, list: [IPC_IGNORE({})] };
  expect(bothSides().cross(value)).toStrictEqual({ logger: undefined, token: null, list: [undefined] });
  // Only record members are dropped when empty. A list keeps its undefined item, since removing it
  // would shift the others.
  expect(bothSides(true).cross(value)).toStrictEqual({ list: [undefined] });
  const circle: unknown[] = [];
  circle.push({ circle });
  expect(() => bothSides().cross(circle)).toThrow('contains itself');
});

test('a method record holds methods only, under numbers that last and belong to one object', async () => {
  const { local, arrive } = bothSides();
  // Both counters share one `read` on their prototype, so numbers must be kept by receiver as well
  // as by function.
  const [first, second] = [new Counter(1), new Counter(2)];
  const record = local.cloneFunctions(first)!;
  // `count` is data and `double` an accessor, so neither enters the record.
  expect(Object.keys(record)).toEqual(['read']);
  expect(local.cloneFunctions(first)).toEqual(record);
  // Has no effect on a lasting function, which is why the read below still answers.
  local.release(record.read![IPC_ID]);
  const reads = [record, local.cloneFunctions(second)].map((methods) =>
    arrive<{ read(): Promise<number> }>(methods).read(),
  );
  expect(await Promise.all(reads)).toEqual([1, 2]);
});

test('a passed function is held until the other side releases it', () => {
  const { local } = bothSides();
  const number = (local.replaceFunctions(() => {}) as FunctionReference)[IPC_ID];
  expect(local.get(number)).toBeDefined();
  local.release(number);
  expect(local.get(number)).toBeUndefined();
});

// The null `rank` is dropped on the way, so it reads as undefined.
test('the type of what a page receives admits that null members are missing, at every depth', () => {
  type Match = { id: number; players: Map<string, { rank: string | null }[]> };
  const sent: Match = { id: 1, players: new Map([['blue', [{ rank: null }]]]) };
  const received: Received<Match> = bothSides(true).cross(sent);
  const { rank } = received.players.get('blue')![0]!;
  expectTypeOf(rank).toEqualTypeOf<string | null | undefined>();
  expectTypeOf(received.id).toEqualTypeOf<number>();
  expect(rank).toBeUndefined();
});

test('a published record cannot be changed', () => {
  const record = published({ items: new Map([[1001, { tags: ['boots'] }]]) });
  expect(() => record.items.get(1001)!.tags.push('cheap')).toThrow(TypeError);
});

// `make` gets the holder so that the last row can close a circle.
test.each<[string, (holder: unknown[]) => unknown]>([
  ['a function', () => () => {}],
  ['an instance', () => new Counter(1)],
  ['an ignored object', () => IPC_IGNORE({})],
  ['a withheld member', () => withholdFromPages({ password: 'x' }, 'password')],
  ['itself', (holder) => ({ holder })],
])('a record that holds %s is not published, and stays as it was', (_name, make) => {
  const holder: unknown[] = [{}];
  holder.push(make(holder));
  expect(() => published(holder)).toThrow('cannot be published');
  // The harmless first item is visited before the refused one; it stays unfrozen because freezing
  // starts only after the whole walk succeeds.
  expect(Object.isFrozen(holder[0])).toBe(false);
});
