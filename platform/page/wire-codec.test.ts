import { expect, test } from 'vitest';
import { decode, encode } from './wire-codec';

const across = <T>(value: T) => decode(encode(value)) as T;

class Rune {
  id = 8005;
  describe() {}
}

test.each<[string, unknown]>([
  ['plain data', { a: [1, 'é\ud800', null, true], b: { c: 0.5 } }],
  ['lists that look like tags', [undefined, ['$Undefined'], ['$', 0], ['$5 a month', ['$Array']]]],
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

test('what occurs twice arrives as one object and is written once, in plain data and collections alike', () => {
  const item = { name: 'a long name' };
  const price = ['$5', item];
  const value = {
    7: [item],
    at: new Date(1),
    price,
    rune: new Rune(),
    byName: new Map([['a', item]]),
    again: price,
  };
  const copy = across(value);
  expect(copy).toStrictEqual(structuredClone(value));
  expect(new Set([copy[7][0], copy.price[1], copy.byName.get('a')]).size).toBe(1);
  expect(copy.again).toBe(copy.price);
  expect(encode([item, item]).match(/a long name/g)).toHaveLength(1);
  expect(value.byName.get('a')).toBe(price[1]);
});

test('an object that the reader holds travels as its number', () => {
  const [items, player] = [['boots'], { gold: 1 }];
  const text = encode({ items, player, again: player }, (part) => (part === items ? 7 : undefined));
  const copy = decode(text, new Map([[7, items]])) as Record<string, unknown>;
  expect(text).not.toContain('boots');
  expect([copy.items === items, copy.again === copy.player]).toEqual([true, true]);
  expect(() => decode(text)).toThrow('not held');
});

test.each([[() => {}], [{ deep: [{ toJSON() {} }] }], [Symbol('s')], [Promise.resolve()], [new WeakMap()]])(
  '%o is refused',
  (value) => {
    expect(() => encode(value)).toThrow('could not be cloned');
  },
);

test.each(['j{"__proto__":{"admin":true}}', 't{"__proto__":{"admin":["$Number","1"]}}'])(
  '%s sets no prototype',
  (text) => {
    expect(Object.getPrototypeOf(decode(text))).toBe(Object.prototype);
  },
);
