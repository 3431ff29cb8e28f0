/*
 * Draws a card with its tier above each known augment of a Mayhem offer, and tags those that are
 * recommended. The offer comes from a store that follows the show and hide events and also asks
 * the bridge for one already open. The widget turns its three slots into cards, and the shared
 * layer puts them in place.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import type { MarkedMayhemAugment } from '@corvantile/game-lol/rules/mayhem-augments';
import { augmentImageUrl } from '@corvantile/kit/images/addresses';
import { Picture } from '@corvantile/kit/images/picture';
import { TierIcon } from '@corvantile/kit/marks/tier-icon';
import { useStore } from '@corvantile/kit/store/store';
import { getLolOverlayGameBridge as bridge } from '../../state/bridge';
import { useWidgetEnabled } from '../../state/widgets';
import { AugmentCard, AugmentCardsLayer } from './augment-cards';
import { computeMayhemAugmentsTransform } from './card-places';
import { createOfferStore } from './offer-store';
import styles from './augments.module.css';

const mayhemOffer = createOfferStore(
  Event.LOL_MAYHEM_SHOW_AUGMENTS_TIERS,
  Event.LOL_MAYHEM_HIDE_AUGMENTS_TIERS,
  () => bridge().getMayhemAugmentsTiers(),
);

/** How good each of the three augments on offer is for this champion. */
export function MayhemAugmentsTiersWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.MAYHEM_AUGMENTS_TIERS);
  const offer = useStore(mayhemOffer);
  // The offer is null before one opens and again after the hide event, which takes the cards away.
  if (!isEnabled || !offer) return null;
  // An unknown augment leaves a gap, so that the third card keeps index 2 and with it the third
  // place, even when it is alone.
  const cards = [offer.augment1, offer.augment2, offer.augment3].map(
    (augment, index) => augment && <MayhemAugmentCard key={index} {...augment} />,
  );
  return <AugmentCardsLayer place={computeMayhemAugmentsTransform} cards={cards} />;
}

function MayhemAugmentCard({ riotId, name, tier, isRecommended }: MarkedMayhemAugment) {
  // Tag and tier don't depend on each other: with a null tier and no recommendation only the
  // picture is left.
  return (
    <AugmentCard tag={isRecommended ? t('Recommended') : undefined} className={styles.mayhem}>
      <Picture src={augmentImageUrl(riotId)} alt={name} size={52} className={styles.mayhemAugment} />
      {tier && (
        <div className={styles.tier}>
          <TierIcon level={tier} size={32} loading="eager" />
          {t('Tier')}
        </div>
      )}
    </AugmentCard>
  );
}
