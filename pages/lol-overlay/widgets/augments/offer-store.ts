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
      let hasHeard = false;
      const hear = (offer: Offer | null) => {
        hasHeard = true;
        set(offer);
      };
      on(shown, hear);
      on(hidden, () => hear(null));
      // A late answer must not bring back an offer that is over.
      ask(async () => {
        const offer = (await askForOpenOffer()) as Offer | null;
        return hasHeard ? undefined : offer;
      });
    },
  });
}
