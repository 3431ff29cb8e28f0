/*
 * Runs the presenter against a fake process and a manual clock. Its orders are encoded by the code
 * under test, decoded again by `orderReader` and gathered in a list, while `say` sends notices
 * back as lines of JSON. The first `pong` matters in each test: it releases the orders held back
 * and swaps the long start limit for the short one.
 */
import { dispose } from '@corvantile/framework/disposable';
import { expect, test, vi } from 'vitest';
import { ManualClock } from '../../clock/manual-clock';
import type { ProgramEnd, StartOptions } from '../../system/programs/programs.types';
import { orderReader } from './presenter/order-stream';
import type { PresenterNotice, PresenterOrder } from './presenter/presenter-protocol';
import { WindowsPresenter } from './windows-presenter';

function setUp() {
  const clock = new ManualClock();
  const orders: PresenterOrder[] = [];
  const end = Promise.withResolvers<ProgramEnd>();
  // Ending the fake process settles `ended`, as a real end would, so the `died` path runs after a
  // kill too.
  const kill = vi.fn(() => end.resolve({ exitCode: 1 }));
  let onLine: StartOptions['onLine'];
  const startScript = (_script: string, _args: readonly string[], options?: StartOptions) => {
    onLine = options?.onLine;
    const read = orderReader((order) => orders.push(order));
    // A pipe may cut anywhere.
    const write = (data: string | Uint8Array) => Buffer.from(data).forEach((byte) => read(Buffer.of(byte)));
    return {
      pid: 1,
      started: Promise.resolve(true),
      ended: end.promise,
      write,
      kill,
      [Symbol.dispose]: kill,
    };
  };
  const presenter = new WindowsPresenter({ startScript }, 'presenter-script.js', clock);
  const died = vi.fn();
  presenter.on('died', died);
  const say = (notice: PresenterNotice) => onLine?.(JSON.stringify(notice));
  // Pings are left out because the constructor sends one at once and the clock adds more.
  const told = () => orders.filter(({ kind }) => kind !== 'ping');
  return { presenter, clock, kill, died, say, told };
}

test('a presenter that stops answering is ended within two seconds, but one that is still starting is not', async () => {
  const { presenter, clock, kill, died, say, told } = setUp();
  presenter.arrange([]);
  await clock.advance(10_000);
  expect([kill.mock.calls, told()]).toEqual([[], []]);

  say({ kind: 'pong' });
  expect(told()).toEqual([{ kind: 'arrange', surfaces: [] }]);
  // The process ended with code 1, yet the noted failure takes precedence over the exit code as
  // the reason.
  await clock.advance(1600);
  expect(died.mock.calls).toEqual([['it did not answer']]);
});

test('a stall of the app is not held against the presenter', async () => {
  const { presenter, clock, kill, died, say } = setUp();
  say({ kind: 'pong' });
  // Silence adds up per ping sent, so a minute that passes in one leap does not count as a minute
  // without an answer.
  clock.jump(60_000);
  expect(kill).not.toHaveBeenCalled();

  // Disposing removes the listeners before it kills, so the end that follows reaches nobody as
  // `died`.
  dispose(presenter);
  await clock.advance(1000);
  expect([kill.mock.calls.length, died.mock.calls]).toEqual([1, []]);
});

test('a busy presenter gets only the newest frame of each surface', () => {
  const { presenter, say, told } = setUp();
  const frame = (surfaceId: number, text: string) => ({ kind: 'draw', surfaceId, png: Buffer.from(text) });
  say({ kind: 'pong' });
  for (const text of ['first', 'second', 'third']) presenter.draw(1, Buffer.from(text));
  presenter.draw(2, Buffer.from('other'));
  // `first` went out at once, `second` waited and `third` took its place. This notice sends
  // `third`; the next one finds nothing waiting and frees the surface.
  say({ kind: 'drawn', surfaceId: 1 });
  say({ kind: 'drawn', surfaceId: 1 });

  expect(told()).toEqual([frame(1, 'first'), frame(2, 'other'), frame(1, 'third')]);
});
