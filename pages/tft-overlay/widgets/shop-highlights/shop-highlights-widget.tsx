/*
 * Marks the shop cards whose champions the selected composition still needs, by laying a row of
 * plaques over the game's shop. The live shop and the wanted champions give one flag per card, and
 * the overlay scale and the game's screen give the positions. All of that, and both visibility
 * conditions, must be there before anything is drawn.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftShopChampion } from '@corvantile/game-tft/live-data/records';
import { Picture } from '@corvantile/kit/images/picture';
import { useStore } from '@corvantile/kit/store/store';
import { corvLogoIcon } from '@corvantile/kit/tft/addresses';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import { useOverlayScale } from '../../frame/overlay-scale';
import { WidgetBox } from '../../frame/widget-box';
import { bridge, followedStore } from '../../state/bridge';
import { useGameScreenInfo } from '../../state/layout';
import { useTftShopVisible } from '../../state/match';
import { useSelectedCompositionStats } from '../../state/players';
import { useSelectedComposition } from '../../state/set-data';
import { useIsShown } from '../../state/settings';
import { getShopHighlightGeometry } from './shop-geometry';
import { getShopHighlightSlots } from './shop-slots';
import styles from './shop-highlights.module.css';

const shopChampions = followedStore<TftShopChampion[] | null>({
  first: () => null,
  getter: () => bridge().liveDataService.getShopChampions(),
  event: Event.TFT_SHOP_CHAMPIONS_CHANGED,
});

/** Where a guide and statistics have the same slug, the statistics count here. */
function useWantedChampions() {
  // Statistics count only with a tier and at least one champion; otherwise the guide's champions
  // are used. With neither the result is undefined, and no card is marked.
  const [guide, stats] = [useSelectedComposition(), useSelectedCompositionStats()];
  return stats?.tier && stats.champions.length > 0 ? stats.champions : guide?.compChampions;
}

export function ShopHighlightedChampionsWidget() {
  const wanted = useWantedChampions();
  // Null while the shop is unknown, which hides the widget; a known shop gives five flags even if
  // none is true.
  const slots = useStore(shopChampions, (shop) => getShopHighlightSlots(shop, wanted));
  // Null for a missing screen or a scale of zero, where no position can be worked out.
  const geometry = getShopHighlightGeometry(useOverlayScale(), useGameScreenInfo());
  const isShown = useIsShown('isHighlightsShown');
  const isShopVisible = useTftShopVisible();
  if (!slots || !geometry || !isShown || !isShopVisible) return null;
  // The box sits in the bottom left corner, and `yOffset` counts upwards while CSS counts
  // downwards, hence the minus sign in `translate`. For a 1920 by 1080 game at scale 1 that gives
  // 610px and -107px.
  const { highlightPlaqueSize: size, xOffset, yOffset, gap, logoScale } = geometry;
  // Unwanted cards keep an empty box of the same size, as dropping it would shift the later
  // plaques to the left. With a size of 44 and a gap of 157, the next plaque starts 201 further
  // on, which is the distance between two cards.
  return (
    <WidgetBox
      widget="SHOP_HIGHLIGHTED_CHAMPIONS"
      className={styles.row}
      style={{ left: 0, bottom: 0, gap, translate: `${xOffset}px ${-yOffset}px` }}
    >
      {slots.map((isWanted, place) => (
        <div key={place} style={{ width: size, height: size }}>
          {isWanted && <Plaque logoScale={logoScale} />}
        </div>
      ))}
    </WidgetBox>
  );
}

/**
 * The logo's base size is 24 by 26, so a scale of 0.5 draws it at 12 by 13. The same text serves
 * as tooltip and as alternative text.
 */
function Plaque({ logoScale }: { logoScale: number }) {
  const meaning = t('In your selected comp');
  return (
    <Tooltip tooltipFn={() => meaning}>
      <div className={styles.plaque}>
        <Picture
          src={corvLogoIcon()}
          alt={meaning}
          isCutOut
          style={{ width: 24 * logoScale, height: 26 * logoScale }}
        />
      </div>
    </Tooltip>
  );
}
