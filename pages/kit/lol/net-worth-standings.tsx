/*
 * Ranks the players of both teams by net worth and draws a bar for each, scaled to the richest.
 * Empty entries are dropped before sorting, and the scale is read from the first player. Only then
 * are players without a champion left out, so such a player can still set the scale.
 */
import { formatThousand } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { numberComparator, sortBy } from '@corvantile/corv-shared/common/utils/sorting';
import type { PlayerInfo } from '@corvantile/game-lol/overlay/players-info';
import type { CSSProperties } from 'react';
import { Panel, PanelBody, PanelHeader } from '../panels/panel';
import { cx } from '../theme/cx';
import { ChampionPortrait, TeamColor } from './champion';
import styles from './net-worth-standings.module.css';

type Player = Pick<PlayerInfo, 'championSlug' | 'championName' | 'level' | 'team' | 'netWorth'>;

interface Props {
  /**
   * The keys become the React keys of the rows, so a row stays with its player when the ranking
   * changes.
   */
  playersInfo: Readonly<Record<string, Nullable<Player>>>;
  className?: string;
}

/** Both teams' players, the richest first. */
export function NetWorthStandings({ playersInfo, className }: Props) {
  const players = sortBy(
    Object.entries(playersInfo).flatMap(([key, player]) => (player ? { key, player } : [])),
    ({ player }) => player.netWorth,
    numberComparator,
  );
  // Relies on the descending order above. It is undefined without players and 0 when nobody has
  // any worth; the check at the division then gives a share of 0 instead of NaN. With 1000 and 500
  // the shares are 1 and 0.5.
  const largest = players[0]?.player.netWorth;
  return (
    <Panel className={cx(styles.standings, className)}>
      <PanelHeader>{t('Standings')}</PanelHeader>
      <PanelBody className={styles.body}>
        {players
          .filter(({ player }) => player.championSlug)
          .map(({ key, player }) => (
            <Row key={key} player={player} share={largest ? player.netWorth / largest : 0} />
          ))}
      </PanelBody>
    </Panel>
  );
}

/**
 * The share goes to the stylesheet as a custom property, which CSSProperties doesn't know, hence
 * the cast. A team other than 'BLUE' gets the red colour, a missing one included.
 */
function Row({ player, share }: { player: Player; share: number }) {
  const color = player.team === 'BLUE' ? TeamColor.BLUE : TeamColor.RED;
  return (
    <div role="listitem" className={styles.row} style={{ '--share': share } as CSSProperties}>
      <ChampionPortrait
        slug={player.championSlug}
        name={player.championName}
        level={player.level}
        borderColor={color}
        borderSize="thin"
        imageSize={36}
      />
      <div className={styles.line}>
        <div className={styles.bar} style={{ background: color }} />
        <span className={styles.worth}>{formatThousand(player.netWorth)}</span>
      </div>
    </div>
  );
}
