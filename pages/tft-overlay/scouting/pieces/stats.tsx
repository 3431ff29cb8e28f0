/*
 * Draws a player's figures as titled blocks, for the lobby card and the profile alike. The pieces
 * hand their content to a common block, which puts the empty mark where there is none.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { SynergyPair } from '@corvantile/kit/tft/synergy-hexagon';
import { cx } from '@corvantile/kit/theme/cx';
import type { ReactNode } from 'react';
import type { FormattedCompetitor } from '../records/competitors';
import styles from './stats.module.css';

export function EmptyValue() {
  return <span className={styles.empty}>--</span>;
}

/**
 * Only null and undefined bring the empty mark, so a caller has to turn an empty list into null
 * first. The title is translated here and must be passed in untranslated.
 */
function StatBlock({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className={styles.block}>
      <span className={styles.title}>{t(title)}</span>
      <div className={styles.value}>{children ?? <EmptyValue />}</div>
    </div>
  );
}

export function AvgPlaceAndGames({
  avgPlace,
  games,
  className,
}: Partial<FormattedCompetitor['metrics']> & { className?: string }) {
  // An average of 4 is shown as "4.0". Zero games is a known figure and stays a 0, merely in the
  // empty style, while an unknown count gets the mark.
  return (
    <div className={cx(styles.metrics, className)}>
      <StatBlock title="Avg. Place">{avgPlace?.toFixed(1)}</StatBlock>
      <StatBlock title="Games">{games === 0 ? <span className={styles.empty}>0</span> : games}</StatBlock>
    </div>
  );
}

/** The most played one is the largest. */
const CHAMPION_SIZES = [44, 36, 28];

export function MostPlayedChampions({
  champions,
  gameSet,
}: Partial<Pick<FormattedCompetitor, 'champions'>> & { gameSet: string }) {
  // The size goes by position, so the champions have to arrive with the most played first: 44 for
  // the first, 36 for the second, 28 for the third.
  const entries = champions?.map(({ champion, games }, place) => (
    <Played key={place} games={games}>
      <TftChampionCard {...{ champion, gameSet }} imageSize={CHAMPION_SIZES[place]} showItemsOnIcon={false} />
    </Played>
  ));
  return (
    <StatBlock title="Most played champ">
      {entries?.length ? <div className={styles.champions}>{entries}</div> : null}
    </StatBlock>
  );
}

/**
 * The prop is renamed because its entries have a field of the same name, which holds the pair
 * itself.
 */
export function MostPlayedSynergies({
  synergies: pairs,
  gameSet,
}: Partial<Pick<FormattedCompetitor, 'synergies'>> & { gameSet: string }) {
  const entries = pairs?.map(({ synergies, games }, place) => (
    <Played key={place} games={games}>
      <SynergyPair {...{ synergies, gameSet }} />
    </Played>
  ));
  return (
    <StatBlock title="Most played synergies">
      {entries?.length ? <div className={styles.synergies}>{entries}</div> : null}
    </StatBlock>
  );
}

function Played({ games, children }: { games: number; children: ReactNode }) {
  return (
    <div className={styles.played}>
      {children}
      {games}
    </div>
  );
}
