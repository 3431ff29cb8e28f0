/*
 * Draws a composition's map as rows of hexagons, each with its unit, its items and its tooltip.
 * `CompBoard` cuts the map into rows, and `BoardSlot` picks portrait, border colour, stars and
 * tooltip for one slot and leaves the drawing to `HexSlotIcon`. The board renders `HexPaints` as
 * well, since the hexagons refer to its mask and gradients by id.
 */
import { championColorByCost } from '@corvantile/game-tft/format/colors';
import type { CompBuilderMapState, CompBuilderSlot } from '@corvantile/game-tft/rules/compositions/board';
import { GameMapSlotsInRow } from '@corvantile/game-tft/types/game-set';
import { tftChampionIconImage, versionedTftImage } from '@corvantile/kit/tft/addresses';
import { Tooltip, tooltipBoxTransparent } from '@corvantile/kit/tooltip/tooltip';
import { ItemIconWithTooltip } from '../tooltips/item-icon-with-tooltip';
import type { CompTooltipRenderers } from '../tooltips/tooltip-renderers';
import { ChampionSplashCard } from './champion-splash-card';
import { HexPaints, HexSlotIcon } from './hex-slot-icon';
import styles from './board.module.css';

interface BoardProps {
  gameSet: string;
  tooltips: Pick<CompTooltipRenderers, 'renderForSlot' | 'renderForItem'>;
}

/** Where each unit stands. The front row is at the top. */
export function CompBoard({ mapState, ...board }: BoardProps & { mapState: CompBuilderMapState }) {
  // `Object.values` lists integer keys in ascending order, so `place` counts the slots from 0 in
  // the order of their numbers. If a row holds seven, place 8 gives floor(8 / 7) = 1, the second
  // row. The grouped `Map` keeps the rows in the order in which they are first met.
  const rows = Map.groupBy(Object.values(mapState), (_, place) => Math.floor(place / GameMapSlotsInRow));
  return (
    <div className={styles.board}>
      {[...rows].map(([row, slots]) => (
        <div key={row} className={styles.row}>
          {slots.map((slot) => (
            <BoardSlot key={slot.id} slot={slot} {...board} />
          ))}
        </div>
      ))}
      <HexPaints />
    </div>
  );
}

/** The one summoned unit that has a card, though the set has no record of her. */
const KAYLE = { slug: 'kayle', name: 'Kayle', synergies: [{ slug: 'storyweaver', name: 'Storyweaver' }] };

/**
 * A champion takes precedence over a summoned unit for the portrait, the name and the tooltip.
 * Stars and a cost colour are for champions alone, and stars only at level 3: a champion at level
 * 2 passes 0, and so does a summoned unit at level 3.
 */
function BoardSlot({ slot, gameSet, tooltips }: BoardProps & { slot: CompBuilderSlot }) {
  const { champion, summonedUnit, items, championLevel, hasAnomaly, hasPowerUp } = slot;
  const portrait = champion
    ? tftChampionIconImage(gameSet, champion.slug)
    : summonedUnit && versionedTftImage(`summoned-units/${gameSet}/${summonedUnit.slug}.png`);
  // Handed to the tooltip of each slot without a champion, but `isDisabled` keeps it shut unless
  // the summoned unit is Kayle. The items come from the slot, as `KAYLE` has none.
  const kayleCard = () => <ChampionSplashCard {...KAYLE} gameSet={gameSet} items={items} />;
  return (
    <div className={styles.slot} data-slot={slot.id}>
      <Tooltip
        isDisabled={!champion && summonedUnit?.slug !== KAYLE.slug}
        placement={champion ? 'bottom' : undefined}
        className={tooltipBoxTransparent}
        tooltipFn={champion ? () => tooltips.renderForSlot(slot) : kayleCard}
      >
        <HexSlotIcon
          icon={portrait}
          name={(champion ?? summonedUnit)?.name}
          bgColor={portrait ? 'none' : 'var(--gray-950)'}
          borderColor={champion?.cost ? championColorByCost(champion.cost) : 'var(--gray-600)'}
          withHeadlinerSynergy={!!champion?.headlinerSynergy?.slug}
          level={champion && championLevel === 3 ? championLevel : 0}
          {...{ hasAnomaly, hasPowerUp }}
        />
      </Tooltip>
      {!!items?.length && (
        <div className={styles.items}>
          {items.map((item, place) => (
            <ItemIconWithTooltip
              key={place}
              {...{ gameSet, item }}
              renderTooltip={tooltips.renderForItem}
              className={styles.item}
            />
          ))}
        </div>
      )}
    </div>
  );
}
