import type { GameBridge, GameBridgeKey } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { EventKey } from '@corvantile/framework/keys';
import type { PageDriver } from './page-driver';
import type { Story } from './story';
import { until } from './until';

/** Waits until the overlay window of that key is shown. */
export async function shownOverlay(story: Story, windowKey: string): Promise<PageDriver> {
  const page = await story.window(windowKey);
  await until(`${windowKey} over the game`, async () => (await page.state())?.isVisible);
  return page;
}

/** A listener on a game's bridge inside a window, beside whatever that page draws. */
export class BridgeListener<Contract extends object> {
  constructor(readonly page: PageDriver) {}

  /** Hears these events from now on. */
  async listen({ game }: GameBridgeKey<Contract>, types: readonly string[]): Promise<this> {
    await this.page.evaluate(`globalThis.storyBridge = __DESKTOP__BRIDGE__.getGameBridge('${game}');
      globalThis.heard ??= {};
      globalThis.listenedTo ??= new Set();
      for (const type of new Set(${JSON.stringify(types)}).difference(listenedTo)) {
        listenedTo.add(type);
        storyBridge.eventBus.addRemoteEventListener(type, (payload) => {
          heard[type] = { count: (heard[type]?.count ?? 0) + 1, payload };
        });
      }`);
    // Answered only after the subscriptions, which travel the same way.
    await this.page.evaluate('storyBridge.i18nService.getCurrentLang()');
    return this;
  }

  /** The function runs in the page, so it sees nothing but its arguments. Those and its result cross as JSON. */
  ask<Result, Args extends unknown[]>(
    question: (bridge: GameBridge<Contract>, ...args: Args) => Result,
    ...args: Args
  ): Promise<Awaited<Result>> {
    return this.page.evaluate(`(${String(question)})(storyBridge, ...${JSON.stringify(args)})`);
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
