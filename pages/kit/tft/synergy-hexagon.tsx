/*
 * Draws synergies as hexagons, alone, with a tooltip, in pairs or in a fixed grid. The pair and
 * the grid hand each synergy to the hexagon with a tooltip, which splits the record: the colour
 * goes to the hexagon, the description and bonuses to the tooltip's card. The slug, name and game
 * set go to both, as each draws the icon for itself.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { synergyBonusColors } from '@corvantile/game-tft/format/colors';
import { SynergyColor, SynergyIconHexagonColor } from '@corvantile/game-tft/types/set-content';
import type { ComponentProps } from 'react';
import { Icon } from '../images/icon';
import { cx } from '../theme/cx';
import { Tooltip, tooltipBoxTransparent } from '../tooltip/tooltip';
import { tftSynergyBackgroundImage, tftSynergyIcon } from './addresses';
import { CardBody, CardFrame, CardHeader, CardRichText } from './card';
import type { SynergyItem } from './records';
import styles from './synergy-hexagon.module.css';

export type HexagonSize = 'H24' | 'H32';

/**
 * The span's own `color` is left out because its type clashes with the record's, which may be
 * null, and an interface can't extend both.
 */
interface HexagonProps
  extends Pick<SynergyItem, 'slug' | 'name' | 'color'>, Omit<ComponentProps<'span'>, 'color'> {
  gameSet: string;
  size?: HexagonSize;
}

/** A synergy's icon on the background of the style that it has reached. */
export function SynergyIconHexagon({
  slug,
  name,
  color,
  gameSet,
  size = 'H32',
  className,
  ...props
}: HexagonProps) {
  // A colour that doesn't pass the enum check falls back to `NO_STYLE`, so there is a background
  // to draw even for an empty cell.
  const style = validateStrEnumValue(SynergyIconHexagonColor, color) ?? SynergyIconHexagonColor.NO_STYLE;
  return (
    <span
      className={cx(
        styles.hexagon,
        styles[size],
        style === SynergyIconHexagonColor.CHROMATIC && styles.dark,
        className,
      )}
      style={{ backgroundImage: `url(${JSON.stringify(tftSynergyBackgroundImage(style))})` }}
      {...props}
    >
      {slug && name && (
        <Icon src={tftSynergyIcon(gameSet, slug)} alt={name} size={size === 'H24' ? 12 : 16} />
      )}
    </span>
  );
}

export function SynergyTooltipContent({
  name,
  description,
  bonuses,
  slug,
  gameSet,
  className,
}: SynergyItem & { gameSet?: Nullable<string>; className?: string }) {
  // A null list and null entries both end up as nothing to draw. With no description either, the
  // card consists of its header alone.
  const thresholds = bonuses?.filter(isDef) ?? [];
  return (
    <CardFrame className={className}>
      <CardHeader
        variant="strip"
        title={
          <span className={styles.title}>
            {slug && gameSet && <Icon src={tftSynergyIcon(gameSet, slug)} size={26} />}
            {name}
          </span>
        }
      />
      {(description || thresholds.length > 0) && (
        <CardBody>
          {description && <CardRichText markdownText={description} />}
          {thresholds.length > 0 && (
            <div className={styles.bonuses}>
              {thresholds.map(({ needed, effect, color }, place) => (
                <p key={place}>
                  <b style={{ color: synergyBonusColors(validateStrEnumValue(SynergyColor, color))?.border }}>
                    ({needed})
                  </b>{' '}
                  {effect}
                </p>
              ))}
            </div>
          )}
        </CardBody>
      )}
    </CardFrame>
  );
}

export function SynergyHexagonWithTooltip({
  slug,
  name,
  color,
  description,
  bonuses,
  gameSet,
  size,
  className,
}: SynergyItem & Pick<HexagonProps, 'gameSet' | 'size' | 'className'>) {
  // `Tooltip` clones its child with mouse and focus handlers. They take effect because
  // `SynergyIconHexagon` spreads its remaining props onto the span; if it dropped them, the
  // tooltip would not open.
  return (
    <Tooltip
      className={tooltipBoxTransparent}
      tooltipFn={() => <SynergyTooltipContent {...{ slug, name, description, bonuses, gameSet }} />}
    >
      <SynergyIconHexagon {...{ slug, name, color, gameSet, size, className }} />
    </Tooltip>
  );
}

interface GroupProps {
  synergies: Nullable<readonly SynergyItem[]>;
  gameSet: string;
  className?: string;
}

export function SynergyPair({
  synergies,
  gameSet,
  size = 'large',
  className,
}: GroupProps & { size?: 'small' | 'large' }) {
  // Draws the first two synergies and ignores the rest; a null list leaves an empty box. The set
  // and the size come after the spread, so a field of that name in the record can't replace them.
  return (
    <div className={cx(styles.pair, className)}>
      {synergies?.slice(0, 2).map((synergy, place) => (
        <SynergyHexagonWithTooltip
          key={place}
          {...synergy}
          gameSet={gameSet}
          size={size === 'small' ? 'H24' : 'H32'}
        />
      ))}
    </div>
  );
}

const GRID_CELLS = 9;

/** Always nine cells, so that the rows of a list stand in columns. */
export function SynergiesGrid({
  synergies,
  gameSet,
  layout = 'row',
  size = 'H32',
  className,
}: GroupProps & { layout?: 'row' | 'grid'; size?: HexagonSize }) {
  return (
    <div className={cx(styles.cells, layout === 'grid' && styles.grid, className)} data-size={size}>
      {Array.from({ length: GRID_CELLS }, (_, place) => {
        // With three synergies, places 0 to 2 get a hexagon with a tooltip, and places 3 to 8 a
        // bare hexagon without an icon. With twelve, the last three are not drawn, since the loop
        // ends at nine.
        const synergy = synergies?.[place];
        return synergy ? (
          <SynergyHexagonWithTooltip key={place} {...synergy} gameSet={gameSet} size={size} />
        ) : (
          <SynergyIconHexagon key={place} gameSet={gameSet} size={size} />
        );
      })}
    </div>
  );
}
