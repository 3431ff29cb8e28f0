/*
 * Checks the stores, the hook that reads them and keepIdentity beneath both. storeBed makes a
 * store that follows one event and asks one getter, whose answer stays open until the test settles
 * it, so a test can choose the order of events and answers. The store begins to follow when its
 * first reader mounts, so a reader has to be mounted before anything is sent.
 */
import { event } from '@corvantile/framework/keys';
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { desktopPage } from '../kit.fixture';
import { keepIdentity } from './keep-identity';
import { createStore, resetStores, useStore } from './store';

interface Match {
  gold: number;
  team: { name: string }[];
}

const CHANGED = event<[Match]>('CHANGED');
/**
 * A fresh object at each call: equal in content to another of the same gold, but not identical.
 */
const match = (gold: number): Match => ({ gold, team: [{ name: 'a' }] });

function storeBed() {
  const { eventBus } = desktopPage().bridge;
  const answer = Promise.withResolvers<Match>();
  const getter = vi.fn(() => answer.promise);
  const store = createStore({
    first: () => match(1),
    follow({ on, ask, set }) {
      on(CHANGED, set);
      ask(getter);
    },
  });
  // Sending inside act lets React draw the readers again before the next check.
  return { store, getter, answer, send: (value: Match) => act(() => eventBus.dispatchEvent(CHANGED, value)) };
}

test('all readers share one getter call, whose late answer replaces no newer event', async () => {
  const { store, getter, answer, send } = storeBed();
  const readers = [renderHook(() => useStore(store)), renderHook(() => useStore(store))];
  const golds = () => readers.map(({ result }) => result.current.gold);
  expect(golds()).toEqual([1, 1]);
  send(match(2));
  expect(golds()).toEqual([2, 2]);
  // The getter was asked when the first reader mounted, before the event with 2. Its answer counts
  // from the moment of the question, so it is older than the held value and is dropped.
  await act(async () => answer.resolve(match(1)));
  expect(golds()).toEqual([2, 2]);
  expect(getter).toHaveBeenCalledOnce();
});

test('of two answers the one that was asked for last stays, whichever comes first', async () => {
  const answers = [Promise.withResolvers<number>(), Promise.withResolvers<number>()];
  const store = createStore<number>({
    first: () => 0,
    follow({ ask }) {
      // Both questions are put in this order at the mount. The second answer arrives first and
      // sets 2; the first answer then belongs to an earlier moment and cannot replace it.
      for (const { promise } of answers) ask(() => promise);
    },
  });
  const { result } = renderHook(() => useStore(store));
  await act(async () => answers[1]!.resolve(2));
  await act(async () => answers[0]!.resolve(1));
  expect(result.current).toBe(2);
});

test('a reader that comes back finds what was sent meanwhile, also after a failed getter', async () => {
  const { store, answer, send } = storeBed();
  // Unmounting takes away the reader but leaves the store's subscriptions, so the event below
  // still reaches it.
  renderHook(() => useStore(store)).unmount();
  send(match(2));
  await act(async () => answer.reject(new Error('gone')));
  expect(renderHook(() => useStore(store)).result.current.gold).toBe(2);
});

test('a view is drawn again only when its selection differs in content', () => {
  const { store, send } = storeBed();
  // The selection is a new object at each call, so identity alone would force a drawing. Gold of 1
  // and 99 both give 0 hundreds, and the earlier object is kept; 100 gives 1 and the view is drawn
  // again.
  const draw = vi.fn(() => useStore(store, ({ gold }) => ({ hundreds: Math.floor(gold / 100) })));
  renderHook(draw);
  send(match(99));
  expect(draw).toHaveBeenCalledOnce();
  send(match(100));
  expect(draw).toHaveLastReturnedWith({ hundreds: 1 });
});

test('after a reset neither events nor late answers arrive', async () => {
  const { store, answer, send } = storeBed();
  renderHook(() => useStore(store)).unmount();
  // Ends the event subscription and marks it as disposed, which the late answer checks before it
  // is taken. The value is forgotten too, so the get below reads `first` again and finds 1.
  resetStores();
  send(match(2));
  await act(async () => answer.resolve(match(3)));
  expect(store.get().gold).toBe(1);
});

test('what is equal keeps its identity, and what is shared stays shared', () => {
  const graph = (cost: number) => {
    // One item stands twice in the list, to show that a replaced object is still built once and
    // shared by both places.
    const item = { cost };
    return { builds: [item, item], bySlug: new Map([['a', match(1)]]), day: new Date(5) };
  };
  const previous = graph(1);
  expect(keepIdentity(previous, graph(1))).toBe(previous);
  // The cost differs, so the list is made anew, while the equal Map is taken over from the
  // previous graph.
  const kept = keepIdentity(previous, graph(2));
  expect(kept).toEqual(graph(2));
  expect(kept.bySlug).toBe(previous.bySlug);
  expect(kept.builds[0]).toBe(kept.builds[1]);
});

// Pairs that a careless comparison would call equal: a missing key or item, the same undefined
// under another key, an empty list against an empty record, null against an object.
test.each([
  [{ a: 1, b: 2 }, { a: 1 }],
  [{ a: undefined }, { b: undefined }],
  [[1, 2], [1]],
  [{ a: [] }, { a: {} }],
  [{ a: { b: 1 } }, { a: null }],
])('%j gives way to %j', (previous, next) => {
  // The strict form is needed for the second pair: toEqual ignores keys whose value is undefined.
  expect(keepIdentity(previous, next)).toStrictEqual(next);
});
