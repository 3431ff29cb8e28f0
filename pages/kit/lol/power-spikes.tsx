/*
 * Draws strength ratings for the three stages of a match, alone or beside a team's champions.
 * TeamPowerSpikes passes its ratings to GameStagesRating, which draws one StageRatingBar per
 * stage. A stage without a rating keeps its bar, so the three stay in their places.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { PowerSpikeValue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { PowerSpikeColor } from '@corvantile/game-lol/format/colors';
import type { ReactNode } from 'react';
import { cx } from '../theme/cx';
import { ChampionsRow, type ChampionsRowProps } from './champion';
import styles from './power-spikes.module.css';

/** How strong a champion or a team is in each stage of a match. */
export type PowerSpikes = Partial<Record<'early' | 'mid' | 'late', Nullable<PowerSpikeValue>>>;

interface StageRatingBarProps {
  /**
   * Without one the bar gets no inline colour and looks as the stylesheet has it.
   */
  value?: Nullable<PowerSpikeValue>;
  name?: ReactNode;
  className?: string;
}

export function StageRatingBar({ value, name, className }: StageRatingBarProps) {
  return (
    <div className={cx(styles.stage, className)}>
      <div className={styles.bar} style={{ backgroundColor: value ? PowerSpikeColor[value] : undefined }} />
      {name && <div className={styles.name}>{name}</div>}
    </div>
  );
}

/**
 * The ratings are props of their own, so a PowerSpikes object can be spread straight in.
 */
interface GameStagesRatingProps extends PowerSpikes {
  withLabels?: boolean;
  title?: ReactNode;
  className?: string;
}

/**
 * Without withLabels each name is false or undefined, and StageRatingBar then leaves out the label
 * element. Labels are looked up during drawing, so they are in the language current at that
 * moment.
 */
export function GameStagesRating({ early, mid, late, withLabels, title, className }: GameStagesRatingProps) {
  return (
    <div className={className}>
      {title && <div className={styles.title}>{title}</div>}
      <div className={styles.stages}>
        <StageRatingBar value={early} name={withLabels && t('Early')} />
        <StageRatingBar value={mid} name={withLabels && t('Mid')} />
        <StageRatingBar value={late} name={withLabels && t('Late')} />
      </div>
    </div>
  );
}

interface TeamPowerSpikesProps extends Pick<ChampionsRowProps, 'champions' | 'className'> {
  teamName?: ReactNode;
  teamPowerSpike?: Nullable<PowerSpikes>;
  withLabels?: boolean;
  /**
   * Only 'right' has an effect: it reverses the champions' row and leaves the order of the stages
   * alone.
   */
  align?: 'left' | 'right';
}

export function TeamPowerSpikes({
  teamName,
  champions,
  teamPowerSpike,
  withLabels,
  align,
  className,
}: TeamPowerSpikesProps) {
  // Without teamPowerSpike the ratings are left out as a whole, while an empty object would still
  // draw three uncoloured bars. withLabels comes after the spread, so this component's prop
  // decides.
  return (
    <div className={cx(styles.team, className)}>
      <ChampionsRow title={teamName} champions={champions} reverseLayout={align === 'right'} />
      {teamPowerSpike && <GameStagesRating {...teamPowerSpike} withLabels={withLabels} />}
    </div>
  );
}

export function VsBadge({ className }: { className?: string }) {
  return <div className={cx(styles.versus, className)}>{t('VS')}</div>;
}
