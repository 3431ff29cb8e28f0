import { HOUR, MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { toDisposable } from '@corvantile/framework/disposable';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { TftOverlayWidgetNameElectron as TftWindow } from '@corvantile/game-tft/overlay/widgets';
import { untilClientFollowed } from '../harness/lol';
import { killIfAlive } from '../harness/processes';
import type { Story } from '../harness/story';
import { until } from '../harness/until';

/** Disturbs the app, and settles when the cause has gone. Whether the app copes, the match's own checks tell. */
export type Trouble = (story: Story) => Promise<unknown>;

/** What befalls one match. */
export interface Troubles {
  before?: Trouble;
  /** Early in the game. */
  during?: Trouble;
  /** They `stumble` over the first request of each kind, or `fail` from mid-game until the match is over. */
  backends?: 'stumble' | 'fail';
  /** TFT's program stays in its menu, beside the matches that follow. */
  staysOpen?: boolean;
}

/** Every outside server refuses, until this is disposed. */
export function outage({ standIns: { sites, webApp } }: Story): Disposable {
  const backends = sites.filter((site) => site !== webApp.site);
  for (const site of backends) site.misbehave('refuse');
  return toDisposable(() => backends.forEach((site) => site.behave()));
}

/** The outage lasts an hour or more, in which the app's own errands fail. */
export async function backendsFail(story: Story): Promise<void> {
  const askedCount = () => story.standIns.sites.flatMap((site) => site.requests()).length;
  const before = askedCount();
  using _outage = outage(story);
  await until('a refused request', async () => {
    await story.hurry(HOUR);
    return askedCount() > before;
  });
}

const clientComesBack =
  (end: 'quit' | 'crash'): Trouble =>
  async (story) => {
    const { client } = story.standIns.lol;
    await client[end]();
    await client.start();
    await untilClientFollowed(story);
  };
export const clientRestarts = clientComesBack('quit');
export const clientCrashes = clientComesBack('crash');

export async function overlayCrashes(story: Story): Promise<void> {
  const keys: string[] = [LolWindowKey.OVERLAY_MAIN_ELECTRON, TftWindow.MAIN_WINDOW];
  const { key } = (await story.windows()).find((window) => keys.includes(window.key!))!;
  const page = await story.window(key!);
  await page.evaluate('globalThis.isDoomed = true');
  await page.debug('Page.crash').catch(() => {});
  await until('a new document in the overlay', () => page.evaluate('!globalThis.isDoomed'));
}

/** Every process stands still, and wakes to a later time and dead connections. */
const machineSleeps =
  (ms: number): Trouble =>
  async (story) => {
    const pids = story.processes().map(({ pid }) => pid);
    const signalAll = (signal: NodeJS.Signals) => pids.forEach((pid) => killIfAlive(pid, signal));
    signalAll('SIGSTOP');
    for (const site of story.standIns.sites) site.dropConnections();
    const awake = story.jump(ms);
    signalAll('SIGCONT');
    await awake;
  };
export const machineNaps = machineSleeps(5 * MINUTE);
export const machineSleepsLong = machineSleeps(3 * HOUR);
