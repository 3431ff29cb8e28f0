import { expect, test } from 'vitest';
import { decode, encode } from './wire-codec';

const across = <T>(value: T) => decode(encode(value)) as T;

class Rune {
  id = 8005;
  describe() {}
}

test.each<[string, unknown]>([
  ['plain data', { a: [1, 'é\ud800', null, true], b: { c: 0.5 } }],
  ['lists that look like tags', [undefined, ['Undefined'], ['Seen', 0]]],
  ['what JSON loses', { none: undefined, numbers: [NaN, -Infinity, -0, 2n ** 70n] }],
  ['collections', new Map<unknown, unknown>([[{ key: 1 }, new Set([new Date(5), /a/giu])]])],
  [
    'bytes',
    [
      new ArrayBuffer(3),
      Float64Array.of(1.5),
      new Uint8Array(70_000).fill(200),
      new DataView(new ArrayBuffer(2)),
    ],
  ],
  ['an instance', new Rune()],
])('%s arrives as a structured clone would', (_, value) => {
  expect(across(value)).toStrictEqual(structuredClone(value));
});

test('of a view only its own bytes cross, not the pool behind it', () => {
  expect(across(Buffer.from('secret-ok').subarray(7)).buffer).toStrictEqual(Uint8Array.of(111, 107).buffer);
});

test('an error keeps its class, name, stack and cause', () => {
  const cause = Object.assign(new Error('late'), { name: 'TimeoutError' });
  const error = new RangeError('far', { cause });
  const copy = across(error);
  expect(copy).toBeInstanceOf(RangeError);
  expect(copy).toMatchObject({ message: 'far', stack: error.stack, cause: { name: 'TimeoutError' } });
});

test('circles stay circles', () => {
  const team: Record<string, unknown> = { at: new Date(1) };
  team.players = [{ team }, { team }];
  const copy = across(team) as { players: { team: unknown }[] };
  expect(copy.players.map((player) => player.team === copy)).toEqual([true, true]);
});

test.each([[() => {}], [{ deep: [{ toJSON() {} }] }], [Symbol('s')], [Promise.resolve()], [new WeakMap()]])(
  '%o is refused',
  (value) => {
    expect(() => encode(value)).toThrow('could not be cloned');
  },
);

test.each(['j{"__proto__":{"admin":true}}', 't["Object","__proto__",["Object","admin",true]]'])(
  '%s sets no prototype',
  (text) => {
    expect(Object.getPrototypeOf(decode(text))).toBe(Object.prototype);
  },
);
