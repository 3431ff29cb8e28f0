import { expect, test } from 'vitest';
import { type FunctionReference, IPC_ID } from './bridge-value';
import { LocalFunctions } from './local-functions';
import { IPC_IGNORE } from './markers';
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
  const arrive = <T>(value: unknown) => remote.restoreFunctions(structuredClone(value)) as T;
  return { local, arrive, cross: <T>(value: T) => arrive<T>(local.replaceFunctions(value)) };
}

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
  const answers = [crossed.byName.get('sum')!(1, 2), crossed.counter.read()].map((answer) =>
    Promise.resolve(answer),
  );
  expect([await Promise.all(answers), crossed.counter.double]).toEqual([[3, 3], 6]);
});

test('ignored objects stay behind, pages lose empty members, and a circle is refused', () => {
  const value = { logger: IPC_IGNORE({ secret: 1 }), token: null, list: [IPC_IGNORE({})] };
  expect(bothSides().cross(value)).toStrictEqual({ logger: undefined, token: null, list: [undefined] });
  expect(bothSides(true).cross(value)).toStrictEqual({ list: [undefined] });
  const circle: unknown[] = [];
  circle.push({ circle });
  expect(() => bothSides().cross(circle)).toThrow('contains itself');
});

test('a method record holds methods only, under numbers that last and belong to one object', async () => {
  const { local, arrive } = bothSides();
  const [first, second] = [new Counter(1), new Counter(2)];
  const record = local.cloneFunctions(first)!;
  expect(Object.keys(record)).toEqual(['read']);
  expect(local.cloneFunctions(first)).toEqual(record);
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
