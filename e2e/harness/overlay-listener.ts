import type { EventKey } from '@corvantile/framework/keys';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { OverlayBridgeEventType } from '@corvantile/game-lol/overlay/events';
import type { LolOverlayBridge } from '@corvantile/game-lol/overlay/overlay-bridge';
import type { PageDriver } from './page-driver';
import type { Story } from './story';
import { until } from './until';

type Operation = Exclude<keyof LolOverlayBridge, 'i18nService'>;

/** A listener on the bridge inside the LoL overlay's window, beside whatever that page draws. */
export class OverlayListener {
  private constructor(readonly page: PageDriver) {}

  /** Waits for the window to be shown. Hears every event from then on. */
  static async join(story: Story): Promise<OverlayListener> {
    const page = await story.window(LolWindowKey.OVERLAY_MAIN_ELECTRON);
    await until('the overlay over the game', async () => (await page.state())?.isVisible);
    await page.evaluate(`globalThis.lolBridge = __DESKTOP__BRIDGE__.getGameBridge('lol');
      globalThis.heard = {};
      for (const type of ${JSON.stringify(Object.values(OverlayBridgeEventType))}) {
        lolBridge.eventBus.addRemoteEventListener(type, (payload) => {
          heard[type] = { count: (heard[type]?.count ?? 0) + 1, payload };
        });
      }`);
    const listener = new OverlayListener(page);
    // Answered only after the subscriptions, which travel the same way.
    await listener.call('getVersion');
    return listener;
  }

  call<Name extends Operation>(
    name: Name,
    ...args: Parameters<LolOverlayBridge[Name]>
  ): Promise<Awaited<ReturnType<LolOverlayBridge[Name]>>> {
    return this.page.evaluate(`lolBridge.${name}(...${JSON.stringify(args)})`);
  }

  count(type: EventKey): Promise<number> {
    return this.page.evaluate(`heard.${type}?.count ?? 0`);
  }

  /** Waits until the last payload of that event passes the test, and gives it. */
  async hears<Payload>(
    type: EventKey<[Payload]>,
    isIt: (payload: Payload) => unknown = () => true,
  ): Promise<Payload> {
    const last = await until(`${type} with ${String(isIt)}`, async () => {
      const heard = await this.page.evaluate<{ payload: Payload } | null>(`heard.${type} ?? null`);
      return heard && isIt(heard.payload) ? heard : null;
    });
    return last.payload;
  }
}
