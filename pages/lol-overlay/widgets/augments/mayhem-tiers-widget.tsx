import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { MayhemAugmentsTiersEvent } from '@corvantile/game-lol/live-companion/augment-offers';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import type { MarkedMayhemAugment } from '@corvantile/game-lol/rules/mayhem-augments';
import { augmentImageUrl } from '@corvantile/kit/images/addresses';
import { Picture } from '@corvantile/kit/images/picture';
import { TierIcon } from '@corvantile/kit/marks/tier-icon';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { getLolOverlayGameBridge as bridge } from '../../state/bridge';
import { useWidgetEnabled } from '../../state/widgets';
import { AugmentCard, AugmentCardsLayer } from './augment-cards';
import { computeMayhemAugmentsTransform } from './card-places';
import styles from './augments.module.css';

const mayhemOffer = createStore<MayhemAugmentsTiersEvent | null>({
  first: () => null,
  follow({ on, ask, set }) {
    let hasHeard = false;
    const hear = (offer: MayhemAugmentsTiersEvent | null) => {
      hasHeard = true;
      set(offer);
    };
    on(Event.LOL_MAYHEM_SHOW_AUGMENTS_TIERS, hear);
    on(Event.LOL_MAYHEM_HIDE_AUGMENTS_TIERS, () => hear(null));
    // A late answer must not bring back an offer that is over.
    ask(async () => {
      const offer = (await bridge().getMayhemAugmentsTiers()) as MayhemAugmentsTiersEvent | null;
      return hasHeard ? undefined : offer;
    });
  },
});

/** How good each of the three augments on offer is for this champion. */
export function MayhemAugmentsTiersWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.MAYHEM_AUGMENTS_TIERS);
  const offer = useStore(mayhemOffer);
  if (!isEnabled || !offer) return null;
  const cards = [offer.augment1, offer.augment2, offer.augment3].map(
    (augment, index) => augment && <MayhemAugmentCard key={index} {...augment} />,
  );
  return <AugmentCardsLayer place={computeMayhemAugmentsTransform} cards={cards} />;
}

function MayhemAugmentCard({ riotId, name, tier, isRecommended }: MarkedMayhemAugment) {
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
