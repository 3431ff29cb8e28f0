import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';

/** The display names on the three cards, from the left. */
export type OfferedNames = (string | undefined)[];

/** Reads the game events provider's report of an offer. Null for a text that is no JSON. */
export function parseOffer(text: string): OfferedNames | null {
  const offer = jsonParseSafe<Record<string, unknown>>(text);
  if (!offer) return null;
  return [offer.augment_1, offer.augment_2, offer.augment_3].map((card) =>
    isRecord(card) && typeof card.name === 'string' && card.name ? card.name : undefined,
  );
}
