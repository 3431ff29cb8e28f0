import { Game } from '@corvantile/corv-shared/common/types/game';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { LCStep } from '@corvantile/game-lol/types/game-flow';
import { buildsFor, importRequestFor } from '@corvantile/stand-ins/web-app/page/live-companion/player-builds';
import type { PageDriver } from './page-driver';
import { signIn } from './sign-in';
import type { Stage } from './stage';
import type { Story } from './story';
import { until } from './until';

/** Waits until the app hears of whatever the running client does next. */
export function untilClientFollowed({ standIns }: Stage): Promise<unknown> {
  return until('the app to follow the client', () => standIns.lol.client.server.isFollowed);
}

/**
 * Signs in and takes the main window to LoL's pages. There it keeps its document through a match, while the
 * start page gives way to them when a search begins.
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

/** Imports the first build of champion select, as a click on it would: the gold to the next item needs it. */
export async function importUsualBuild(stage: Stage): Promise<void> {
  const request = await until('the builds', async () => {
    const { lcStep, player } = await stage.callService<LcState>('lol-live-companion-service', 'getState');
    // A slow app may still be in the last match, and would take the build away with its end.
    if (lcStep !== LCStep.LOBBY) return undefined;
    const [build] = buildsFor(player);
    return build && importRequestFor(build, player.championId ?? 0);
  });
  await stage.callService('lol-lc-imports-service', 'importBuild', request);
}
