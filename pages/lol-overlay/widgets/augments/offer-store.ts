import type { EventKey } from '@corvantile/framework/keys';
import { createStore } from '@corvantile/kit/store/store';

/** The offer that is open now, also in a page that opens in the middle of it. */
export function createOfferStore<Offer>(
  shown: EventKey<[Offer]>,
  hidden: EventKey<[]>,
  askForOpenOffer: () => Promise<unknown>,
) {
  return createStore<Offer | null>({
    first: () => null,
    follow({ on, ask, set }) {
      on(shown, set);
      on(hidden, () => set(null));
      ask(() => askForOpenOffer() as Promise<Offer | null>);
    },
  });
}
