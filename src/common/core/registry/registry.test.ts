/*
 * Exercises the registry through its public methods, with a fresh `Registry` in every test so that
 * no instance carries over. Registration and making are separate steps: keys may be added in
 * whatever order, and what is missing or circular shows at `resolve`.
 */
import { service } from '@corvantile/framework/keys';
import { expect, test } from 'vitest';
import { Registry } from './registry';

class Engine {
  readonly power = 1;
}
class Car {
  constructor(readonly engine: Engine) {}
}
const ENGINE = service<Engine>('engine');
const CAR = service<Car>('car');

test('makes each service once, on first use, whichever key leads to it', () => {
  const registry = new Registry();
  registry.add(CAR, Car, ENGINE);
  expect(() => registry.resolve(CAR)).toThrow('"engine" (car -> engine)');
  // The failed `resolve` stored no instance and took its keys off the resolving path again, so the
  // same key works once its need is there.
  registry.add(ENGINE, Engine);
  registry.addAlias(service<Engine>('motor'), ENGINE);
  expect(registry.resolve(CAR).engine).toBe(registry.resolve(service('motor')));
  // @ts-expect-error a car is no engine
  registry.add(service<Car>('wrong'), Car, CAR);
});

test('names the path of a circle', () => {
  const registry = new Registry();
  registry.add(CAR, Car, ENGINE);
  registry.addFactory(ENGINE, () => registry.resolve(CAR).engine);
  expect(() => registry.resolve(CAR)).toThrow('car -> engine -> car');
});

test('ends a user before what it uses, and waits for each', async () => {
  const registry = new Registry();
  const ended: string[] = [];
  registry.addFactory(service('user'), () => ({
    store: registry.resolve(service('store')),
    [Symbol.asyncDispose]: () => Promise.resolve().then(() => ended.push('user')),
  }));
  registry.addFactory(service('store'), () => ({ [Symbol.dispose]: () => ended.push('store') }));
  registry.resolve(service('user'));
  // The store was finished inside the user's factory, so it stands first in the list and is popped
  // last.
  await registry.end();
  expect(ended).toEqual(['user', 'store']);
});
