/*
 * Draws a card with the pick rate above each known augment of an Arena offer, and tags the one
 * taken most. A store follows the show and hide events and asks the bridge once for an offer that
 * is already open. The widget reads that store, finds the highest rate, and leaves the places on
 * the screen to the layer. It draws nothing while it is switched off or no offer is open.
 */
import { formatPercent } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { ArenaAugmentPickRate } from '@corvantile/game-lol/live-companion/augment-offers';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { augmentImageUrl, commonAsset, itemImageUrl } from '@corvantile/kit/images/addresses';
import { Picture } from '@corvantile/kit/images/picture';
import { useStore } from '@corvantile/kit/store/store';
import { getLolOverlayGameBridge as bridge } from '../../state/bridge';
import { useWidgetEnabled } from '../../state/widgets';
import { AugmentCard, AugmentCardsLayer } from './augment-cards';
import { ARENA_CARD_WIDTH, computeArenaAugmentCardsPlacement } from './card-places';
import { createOfferStore } from './offer-store';
import styles from './augments.module.css';

const arenaOffer = createOfferStore(
  Event.LOL_ARENA_SHOW_AUGMENTS_PICK_RATES,
  Event.LOL_ARENA_HIDE_AUGMENTS_PICK_RATES,
  () => bridge().getArenaAugmentsPickRates(),
);

/** How often players of this champion take each of the three augments on offer. */
export function ArenaAugmentsPickRatesWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.ARENA_AUGMENTS_PICK_RATES);
  const offer = useStore(arenaOffer);
  // Both hooks have run by this point. A return between them would change the number of hooks from
  // one drawing to the next, which React forbids.
  if (!isEnabled || !offer) return null;
  const augments = [offer.augment1, offer.augment2, offer.augment3];
  // An unknown augment counts as 0, for an undefined among the rates would make Math.max give NaN,
  // and no card would be found.
  const rates = augments.map((augment) => augment?.pickRate ?? 0);
  // On a tie the first one wins: 12.5, 30, 30 gives index 1 alone.
  const mostPopular = rates.indexOf(Math.max(...rates));
  // Unknown augments stay in the list as gaps, because the layer places a card by its index.
  const cards = augments.map(
    (augment, index) =>
      augment && <ArenaAugmentPickRateCard key={index} {...augment} isMostPopular={index === mostPopular} />,
  );
  return <AugmentCardsLayer place={computeArenaAugmentCardsPlacement} cards={cards} />;
}

function ArenaAugmentPickRateCard(props: ArenaAugmentPickRate & { isMostPopular: boolean }) {
  const { isPrismaticItem, riotId, name, pickRate, isMostPopular } = props;
  // The rate is in percent, not a fraction: 12.5 reads as 12.5%, and 0.9 as < 1.0%.
  return (
    <AugmentCard
      tag={isMostPopular ? t('Most Popular') : undefined}
      className={styles.arena}
      style={{ width: ARENA_CARD_WIDTH }}
    >
      {isPrismaticItem ? (
        <Picture
          src={itemImageUrl(riotId)}
          alt={name}
          size={48}
          className={styles.prismatic}
          style={{ backgroundImage: `url("${commonAsset('images/ui/prismaticBorder.png')}")` }}
        />
      ) : (
        <Picture src={augmentImageUrl(riotId)} alt={name} size={48} className={styles.arenaAugment} />
      )}
      <div>
        <div className={styles.rate}>{pickRate >= 1 ? formatPercent(pickRate) : '< 1.0%'}</div>
        <div className={styles.rateCaption}>{t('Pick Rate')}</div>
      </div>
    </AugmentCard>
  );
}
