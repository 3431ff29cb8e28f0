/*
 * Draws a champion's round portrait with its marks, stars, synergies, held items and name.
 * `TftChampionAvatar` works out the stars and the filled item slots, then leaves the items to
 * `HeldItem` and the synergy icons to `Synergies`, which places them with `synergyShift`. Nothing
 * is stored between renders. Event handlers from the caller go to the whole avatar or just to the
 * portrait, depending on whether the items have tooltips.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { ComponentProps, DOMAttributes, ReactNode } from 'react';
import { Icon } from '../images/icon';
import { Picture } from '../images/picture';
import { type BorderSize, RoundImage } from '../images/round-image';
import { cx } from '../theme/cx';
import { Tooltip, tooltipBoxTransparent } from '../tooltip/tooltip';
import { ActionOverlay, OverlayActionForm, OverlayActionType } from './action-overlay';
import { commonIconUrl, tftChampionIconImage, versionedTftImage } from './addresses';
import { TftItemIcon } from './item-icon';
import type { ChampionRecord, ItemRef, ItemSlots, SynergyRef } from './records';
import { TftSynergyIcon } from './synergy-icon';
import styles from './champion-avatar.module.css';

/**
 * The parts that a caller can restyle through `classes`. `badge` applies to both the anomaly and
 * the unlock mark.
 */
type Piece = 'starRow' | 'star' | 'itemRow' | 'item' | 'caption' | 'badge' | 'powerUp';

/** How a champion is drawn, as opposed to which. */
export interface AvatarLook {
  borderColor?: string;
  borderSize?: BorderSize;
  /** The portrait and each of its items, in pixels. */
  imageSize?: number;
  itemSize?: number;
  showName?: boolean;
  isSelected?: boolean;
  /** Every synergy counts as active, or only `activeSynergy` when there is one. */
  activeOverride?: boolean;
  /**
   * Has an effect only together with `activeOverride`.
   */
  activeSynergy?: Nullable<SynergyRef>;
  /**
   * Besides giving the items tooltips, this moves the caller's event handlers from the whole
   * avatar to the portrait.
   */
  renderItemTooltip?: (item: ItemRef) => ReactNode;
  classes?: Partial<Record<Piece, string>>;
  className?: string;
}

/**
 * The component does not take the omitted record fields out of its props. If they were allowed,
 * they would end up in `handlers` and so as attributes of a `div`.
 */
export interface TftChampionAvatarProps
  extends
    AvatarLook,
    DOMAttributes<HTMLDivElement>,
    Omit<ChampionRecord, 'cost' | 'tier' | 'recommendedItems' | 'abilities' | 'mana'> {
  gameSet: string;
  items?: ItemSlots;
}

const MAX_STARS = 3;

export function TftChampionAvatar({
  slug,
  name,
  gameSet,
  borderColor,
  borderSize,
  imageSize = 48,
  itemSize = 16,
  showName,
  items,
  synergies,
  headlinerSynergy,
  level,
  hasAnomaly,
  hasPowerUp,
  isUnlockable,
  isSelected,
  activeOverride,
  activeSynergy,
  renderItemTooltip,
  classes = {},
  className,
  ...handlers
}: TftChampionAvatarProps) {
  // A level of 2 gives two stars, 5 is cut to three, and a missing level counts as 0, which leaves
  // out the row.
  const stars = Math.min(Math.floor(level ?? 0), MAX_STARS);
  // Empty slots are dropped, so the items close up: an item, a gap and an item make a row of two.
  const heldItems = items?.filter(isDef) ?? [];
  // Items with tooltips of their own must not open the champion's as well.
  const [outerHandlers, portraitHandlers] = renderItemTooltip ? [null, handlers] : [handlers, null];
  // Spreading null adds nothing, so the handlers land on exactly one element. The item row is a
  // sibling of the portrait's `div`, not a child, and its events therefore do not bubble through
  // the portrait. With item tooltips on, the caption is outside the handlers' reach too.
  return (
    <div className={cx(styles.avatar, className)} {...outerHandlers}>
      <div className={styles.figure}>
        <div {...portraitHandlers}>
          <RoundImage
            src={slug && tftChampionIconImage(gameSet, slug)}
            alt={name ?? undefined}
            {...{ imageSize, borderColor, borderSize }}
          />
          {isSelected && (
            <ActionOverlay
              type={OverlayActionType.PICK}
              form={OverlayActionForm.ROUND}
              className={styles.pick}
            />
          )}
          {hasAnomaly && (
            <Mark icon="anomaly" alt="anomaly icon" className={cx(styles.anomaly, classes.badge)} />
          )}
          {hasPowerUp && <PowerUpIcon className={cx(styles.heldPowerUp, classes.powerUp)} />}
          {isUnlockable && (
            <Mark icon="locker-set" alt="unlock icon" className={cx(styles.unlock, classes.badge)} />
          )}
          {stars > 0 && (
            <div className={cx(styles.stars, classes.starRow)}>
              {Array.from({ length: stars }, (_, star) => (
                <Picture
                  key={star}
                  src={commonIconUrl('star')}
                  alt="star"
                  isCutOut
                  className={cx(styles.star, classes.star)}
                />
              ))}
            </div>
          )}
          <Synergies {...{ gameSet, synergies, headlinerSynergy, activeOverride, activeSynergy }} />
        </div>
        {heldItems.length > 0 && (
          <div className={cx(styles.items, classes.itemRow)}>
            {heldItems.map((item, place) => (
              <HeldItem
                key={place}
                {...{ item, gameSet, itemSize, renderItemTooltip }}
                className={classes.item}
              />
            ))}
          </div>
        )}
      </div>
      {showName && (
        <div className={cx(styles.caption, isSelected && styles.selected, classes.caption)}>{name}</div>
      )}
    </div>
  );
}

export function PowerUpIcon({ className, ...props }: ComponentProps<'span'>) {
  return (
    <span className={cx(styles.powerUp, className)} {...props}>
      <Picture src={versionedTftImage('power-ups/PowerUp_Item_Consumable.png')} alt="power up icon" />
    </span>
  );
}

function Mark({ icon, alt, className }: { icon: string; alt: string; className: string }) {
  return (
    <span className={cx(styles.mark, className)}>
      <Icon src={figmaIcon('tft-system', icon)} alt={alt} />
    </span>
  );
}

function HeldItem({
  item,
  gameSet,
  itemSize,
  renderItemTooltip,
  className,
}: { item: ItemRef } & Pick<
  TftChampionAvatarProps,
  'gameSet' | 'itemSize' | 'renderItemTooltip' | 'className'
>) {
  const icon = (
    <TftItemIcon gameSet={gameSet} slug={item.slug} name={item.name} size={itemSize} className={className} />
  );
  // The tooltip's content is handed over as a function, so it is not built here while the avatar
  // renders.
  if (!renderItemTooltip) return icon;
  return (
    <Tooltip placement="bottom" className={tooltipBoxTransparent} tooltipFn={() => renderItemTooltip(item)}>
      <span>{icon}</span>
    </Tooltip>
  );
}

function Synergies({
  gameSet,
  synergies,
  headlinerSynergy: headliner,
  activeOverride,
  activeSynergy,
}: Pick<
  TftChampionAvatarProps,
  'gameSet' | 'synergies' | 'headlinerSynergy' | 'activeOverride' | 'activeSynergy'
>) {
  // Without synergies the headliner is still shown, alone and in a style of its own.
  // `TftChampionCard` relies on this when it passes null to hide the others. With no headliner
  // either, nothing is drawn.
  if (!synergies?.length) {
    return (
      headliner && (
        <TftSynergyIcon
          gameSet={gameSet}
          slug={headliner.slug}
          name={headliner.name}
          isHeadlinerSynergy
          className={styles.loneHeadliner}
        />
      )
    );
  }
  // With `activeOverride` and no `activeSynergy` all icons are active; with both, just the one
  // whose slug matches. Without the override the record's own flag decides, and a missing flag
  // means inactive. The headliner is marked within the row by its slug, not added to it.
  return synergies.map(({ slug, name, isActive }, place) => (
    <TftSynergyIcon
      key={place}
      {...{ gameSet, slug, name }}
      isActive={activeOverride ? !activeSynergy || slug === activeSynergy.slug : isActive === true}
      isHeadlinerSynergy={!!headliner && slug === headliner.slug}
      className={styles.synergy}
      style={{ translate: `${synergyShift(place, synergies.length)}%` }}
    />
  ));
}

/** From the portrait's middle, in per cent of an icon's width. Four overlap; any other number has three slots. */
function synergyShift(place: number, count: number): number | undefined {
  // The four places are spaced by 67.5, 70 and 62.5 per cent of an icon's width, so neighbours
  // overlap.
  if (count === 4) return [-150, -82.5, -12.5, 50][place];
  // The last place must be tested before the first: a lone synergy is both, and belongs at 50. Two
  // stand at -150 and 50, three at -150, -50 and 50. From five on, the middle ones share -50 and
  // cover one another.
  if (place === count - 1) return 50;
  return place === 0 ? -150 : -50;
}
