/*
 * Draws one hexagon as SVG, with the portrait clipped to the shape and the border over it, and
 * adds the anomaly, power-up and star marks as HTML. `HexPaints` holds the mask and the gradients,
 * which the hexagons reach through `url(#...)`, so the ids must match on both sides. The only
 * state is the address of the picture that failed last.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Icon } from '@corvantile/kit/images/icon';
import { Picture } from '@corvantile/kit/images/picture';
import { commonIconUrl, tftSystemIcon } from '@corvantile/kit/tft/addresses';
import { PowerUpIcon } from '@corvantile/kit/tft/champion-avatar';
import { type DOMAttributes, useState } from 'react';
import styles from './board.module.css';

/**
 * Handlers passed in end up on the outer `div`, so a parent can listen to the whole hexagon, marks
 * included.
 */
interface Props extends DOMAttributes<HTMLDivElement> {
  icon: Nullable<string>;
  name?: string;
  bgColor: string;
  borderColor: string;
  withHeadlinerSynergy: boolean;
  hasAnomaly: boolean;
  hasPowerUp: boolean;
  /** The number of stars. */
  level: number;
}

/** One hexagon of a board. It needs `HexPaints` somewhere in the page. */
export function HexSlotIcon({
  icon,
  name,
  bgColor,
  borderColor,
  withHeadlinerSynergy,
  hasAnomaly,
  hasPowerUp,
  level,
  ...handlers
}: Props) {
  // The browser would draw its own sign for a broken picture.
  const [failedIcon, setFailedIcon] = useState<string>();
  // Used only without an anomaly, whose gradient comes first. A slot with both gets the anomaly's
  // gradient at the headliner's width of 8.
  const plainStroke = withHeadlinerSynergy ? 'url(#headlinerSynergyGradient)' : borderColor;
  // The failed address is compared with the current one, so a new `icon` gets its own try without
  // any reset. The border runs 2 units inside the view box: half of its usual stroke of 4 lies
  // outside the line, so at the left side it covers x from 0 to 4.
  return (
    <div className={styles.hex} {...handlers}>
      <svg viewBox="0 0 84 96" role={name && 'img'} aria-label={name}>
        {icon && icon !== failedIcon && (
          <image
            href={icon}
            x={-4}
            y={-2}
            width={100}
            height={100}
            clipPath="url(#myMask)"
            onError={() => setFailedIcon(icon)}
          />
        )}
        <polygon
          className="slot-border"
          points="2,25.16 2,70.84 42,93.70 82,70.84 82,25.16 42,2.30"
          fill={bgColor}
          stroke={hasAnomaly ? 'url(#anomalyGradient)' : plainStroke}
          strokeWidth={withHeadlinerSynergy ? 8 : 4}
        />
      </svg>
      {hasAnomaly && (
        <span className={styles.anomaly}>
          <Icon src={tftSystemIcon('anomaly')} alt="anomaly icon" size={14} />
        </span>
      )}
      {hasPowerUp && <PowerUpIcon className={styles.mark} />}
      {level > 0 && (
        <div className={styles.stars}>
          {Array.from({ length: level }, (_, star) => (
            <Picture key={star} src={commonIconUrl('star')} alt="star" size={8} isCutOut />
          ))}
        </div>
      )}
    </div>
  );
}

/**
 * Offsets are fractions from 0 to 1 in ascending order. They also serve as React keys, so no two
 * in a list may be equal; colours can repeat, as `#FCD17C` does below.
 */
type Stops = [offset: number, color: string][];

const ANOMALY_STOPS: Stops = [
  [0.1183, '#E382B8'],
  [0.506, '#FFFDFE'],
  [0.8937, '#FFE136'],
];

const HEADLINER_STOPS: Stops = [
  [0.0674318, '#7157CE'],
  [0.105504, '#6FB1BA'],
  [0.172706, '#6487F9'],
  [0.221906, '#9978C9'],
  [0.350065, '#C74DE0'],
  [0.464531, '#FCD17C'],
  [0.54849, '#67BE46'],
  [0.707406, '#FCD17C'],
  [0.85713, '#82B8D8'],
  [1, '#C74DE0'],
];

/** The shape and the gradients that all hexagons share. */
export function HexPaints() {
  // The mask's points are in the units of the element that uses it, so they have to fit the
  // hexagon's view box of 84 by 96.
  return (
    <svg className={styles.paints} aria-hidden>
      <clipPath id="myMask">
        <polygon points="0,24 42,0 84,24 84,72 42,96 0,72" />
      </clipPath>
      <Gradient id="anomalyGradient" degrees={127.86} stops={ANOMALY_STOPS} />
      <Gradient id="headlinerSynergyGradient" degrees={65} stops={HEADLINER_STOPS} />
    </svg>
  );
}

/**
 * A gradient's coordinates are fractions of the painted shape by default. Hence `0.5 0.5` is the
 * hexagon's centre, and the left-to-right gradient is turned about it.
 */
function Gradient({ id, degrees, stops }: { id: string; degrees: number; stops: Stops }) {
  return (
    <linearGradient id={id} gradientTransform={`rotate(${degrees} 0.5 0.5)`}>
      {stops.map(([offset, color]) => (
        <stop key={offset} offset={offset} stopColor={color} />
      ))}
    </linearGradient>
  );
}
