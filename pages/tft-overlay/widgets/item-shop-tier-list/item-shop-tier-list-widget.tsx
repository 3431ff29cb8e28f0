/*
 * Lays a row of tier cards over the game's item shop. The offer, the board and the recommendations
 * come from separate stores and meet in `mapItemShopCards`, while the geometry comes from the
 * window's size and the overlay's scale. The row appears only once the offer, the game set and the
 * geometry are all known and at least one item has a card.
 */
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { useOverlayScale } from '../../frame/overlay-scale';
import { WidgetBox } from '../../frame/widget-box';
import { bridge } from '../../state/bridge';
import { useGameScreenInfo } from '../../state/layout';
import { useItemOffer } from '../../state/match';
import { useTftDynamicData, useTftGameSet } from '../../state/set-data';
import { mapItemShopCards } from './item-shop-cards';
import { getItemShopGeometry } from './item-shop-geometry';
import { ItemShopTierCard } from './item-shop-tier-card';
import styles from './item-shop.module.css';

/** How much of its slot's width a card covers. */
const CARD_SHARE = 0.85;

/**
 * Empty until the first answer, so at first each champion counts as absent from the board.
 */
const boardSlugs = createStore<string[]>({
  first: () => [],
  follow({ on, ask, set }) {
    // The event's payload and the getter's answer pass through the same function, so a missing
    // board becomes an empty list either way.
    const slugsOf = (board?: { slug: string }[] | null) => board?.map(({ slug }) => slug) ?? [];
    on(Event.TFT_BOARD_CHAMPIONS_CHANGED, (board) => set(slugsOf(board)));
    ask(async () => slugsOf(await bridge().liveDataService.getBoardChampions()));
  },
});

export function ItemShopTierListWidget() {
  const items = useItemOffer();
  const board = useStore(boardSlugs);
  const recommended = useTftDynamicData()?.recommendedChampionsPerItem;
  const gameSet = useTftGameSet();
  const geometry = getItemShopGeometry(useOverlayScale(), useGameScreenInfo());
  // These exits must stay below all the hooks above, which have to run in the same order on every
  // render.
  if (!items || !gameSet || !geometry) return null;
  const cards = mapItemShopCards(items, recommended, board);
  if (cards.length === 0) return null;
  const { shopCenterX, gap, cardWidth, cardScale, bottomOffset } = geometry;
  // Counts the items and not the cards, so slots without a card keep their width and the others
  // stay aligned. Three slots of 223 with gaps of 15 make 3 × 238 − 15 = 699, and half of that
  // left of 876 is 526.5. The subtraction removes the gap after the last slot.
  const rowWidth = items.length * (cardWidth + gap) - gap;
  return (
    <WidgetBox
      widget="ITEM_SHOP_TIERLIST"
      className={styles.row}
      style={{ left: shopCenterX - rowWidth / 2, bottom: bottomOffset, gap }}
    >
      {items.map(({ slotNumber }) => {
        // Matched by slot number, since positions in the two lists differ as soon as one item has
        // no card.
        const card = cards.find((other) => other.slotNumber === slotNumber);
        return (
          <div key={slotNumber} className={styles.slot} style={{ width: cardWidth }}>
            {card && <ItemShopTierCard {...{ card, gameSet }} scale={CARD_SHARE * cardScale} />}
          </div>
        );
      })}
    </WidgetBox>
  );
}
