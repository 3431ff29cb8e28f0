import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import { LOL_OVERLAY_BRIDGE, type LolOverlayBridge } from '@corvantile/game-lol/overlay/overlay-bridge';
import { WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { BridgeListener, shownOverlay } from './bridge-listener';
import type { Story } from './story';

type Operation = Exclude<keyof LolOverlayBridge, 'i18nService'>;

/** A listener on the bridge inside the LoL overlay's window. */
export class OverlayListener extends BridgeListener<LolOverlayBridge> {
  /** Waits for the window to be shown. Hears every event from then on. */
  static async join(story: Story): Promise<OverlayListener> {
    const page = await shownOverlay(story, LolWindowKey.OVERLAY_MAIN_ELECTRON);
    return new OverlayListener(page).listen(LOL_OVERLAY_BRIDGE, [
      ...Object.values(OverlayBridgeEventType),
      ...Object.values(WidgetDataEvent),
    ]);
  }

  call<Name extends Operation>(
    name: Name,
    ...args: Parameters<LolOverlayBridge[Name]>
  ): Promise<Awaited<ReturnType<LolOverlayBridge[Name]>>> {
    return this.page.evaluate(`storyBridge.${name}(...${JSON.stringify(args)})`);
  }
}
