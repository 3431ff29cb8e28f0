import type { PostGameResult } from '@corvantile/game-lol/types/post-game';
import type { PageDriver } from './page-driver';
import { until } from './until';

/** The results that reach a page from now on. */
export async function hearPostGameResults(page: PageDriver) {
  await page.evaluate(`window.postGameResults = [];
    __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('LOL_LC_POST_GAME_DATA', (one) => postGameResults.push(one))`);
  const all = () => page.evaluate<PostGameResult[]>('postGameResults');
  /** Waits for the result of this number, from 0. */
  const of = (index: number) => until(`post-game result ${index}`, async () => (await all())[index]);
  return { all, of };
}
