import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { TFT_OVERLAY_BRIDGE, type TftOverlayBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import { TftOverlayWidgetNameElectron as TftWindow } from '@corvantile/game-tft/overlay/widgets';
import type { ModeName } from '@corvantile/stand-ins/tft/match/script';
import { BridgeListener, shownOverlay } from './bridge-listener';
import type { PageDriver } from './page-driver';
import type { Stage } from './stage';
import type { Story } from './story';
import { until } from './until';

export type TftListener = BridgeListener<TftOverlayBridge>;

export type TftOverlays = Record<'main' | 'liveCompanion' | 'highlights', PageDriver>;

/** Waits until all three windows are shown. */
export async function tftOverlays(story: Story): Promise<TftOverlays> {
  return {
    main: await shownOverlay(story, TftWindow.MAIN_WINDOW),
    liveCompanion: await shownOverlay(story, TftWindow.LIVE_COMPANION_WINDOW),
    highlights: await shownOverlay(story, TftWindow.HIGHLIGHTS),
  };
}

/** Hears every TFT event in that window from now on. */
export function listenInTftOverlay(page: PageDriver): Promise<TftListener> {
  return new BridgeListener<TftOverlayBridge>(page).listen(
    TFT_OVERLAY_BRIDGE,
    Object.values(TftEventBusKeys),
  );
}

/** Begins a match and takes it to its loading screen. Without a signed-in user the app follows no match. */
export async function loadTftMatch(story: Story, mode: ModeName = 'ranked'): Promise<TftOverlays> {
  const { match } = story.standIns.tft;
  await match.begin(mode);
  await untilTftPhase(story, 'Lobby');
  await match.advanceTo('loading');
  return tftOverlays(story);
}

/** Until then, pages have no names for what the game reports. */
export async function untilSetLoaded({ main }: Pick<TftOverlays, 'main'>): Promise<void> {
  await until("the set's data", () =>
    main.evaluate(`__DESKTOP__BRIDGE__.getGameBridge('tft').dataService.getDynamicData()
      .then((data) => Boolean(data.metaCompositions))`),
  );
}

/** Plays the match to its end, and waits for the three windows to close. */
export async function finishTftMatch(story: Story): Promise<void> {
  await story.standIns.tft.match.advanceTo('end-of-game');
  await untilTftOverlaysGone(story);
  await story.standIns.tft.match.advanceTo('back-in-menu');
}

export async function untilTftOverlaysGone(story: Story): Promise<void> {
  const keys: string[] = Object.values(TftWindow);
  await until('the end of the overlays', async () =>
    (await story.windows()).every(({ key }) => !keys.includes(key!)),
  );
}

export async function untilTftPhase(stage: Stage, phase: string): Promise<void> {
  await until(`the phase ${phase}`, async () => {
    const { flowPhase } = await stage.callService<{ flowPhase: string }>(
      'tft-client-state-service',
      'getState',
    );
    return flowPhase === phase;
  });
}
