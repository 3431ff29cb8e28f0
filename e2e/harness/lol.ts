import { Game } from '@corvantile/corv-shared/common/types/game';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import type { PageDriver } from './page-driver';
import { signIn } from './sign-in';
import type { Story } from './story';
import { until } from './until';

/** Waits until the app listens on the socket of the running client. */
export function untilClientFollowed({ standIns }: Story): Promise<unknown> {
  return until("the app's subscription", () => standIns.lol.client.server.subscriberCount === 1);
}

/**
 * Signs in and takes the main window to LoL's pages. There it keeps its document through a match, while the
 * start page is loaded anew when the client starts and when a search begins.
 */
export async function openLolPage(story: Story): Promise<PageDriver> {
  await signIn(story);
  const page = await story.window();
  await page.reloadedBy(async () => {
    await story.callService('windows-manager-service', 'changeActiveWindowByGame', Game.LOL);
    await story.callService('windows-manager-service', 'restore', LolWindowKey.CORV_WEB_LOL);
  });
  return page;
}
