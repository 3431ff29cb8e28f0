/*
 * Draws the line of figures on a player's card. SummonerStats picks one of three forms: blocks for
 * the player's role and champion, a row of the champion's general figures, or grey blanks. All
 * three are built from Figure, a caption over a value, which puts a dash where the value is empty.
 * Tooltips on the player's own figures say which season, queue and role or champion they cover.
 */
import { getSummonerWinRateColor } from '@corvantile/corv-shared/common/format/color';
import { formatPercent } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { NEUTRAL_COLOR } from '@corvantile/game-lol/format/colors';
import { formatQueueType, formatRolename, formatRoleStats } from '@corvantile/game-lol/format/labels';
import type { GamesSummary } from '@corvantile/game-lol/rules/match/counter-picks';
import type { SummonerMatchInfo } from '@corvantile/game-lol/rules/match/summoner-match-info';
import { WinRate } from '@corvantile/kit/marks/win-rate';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import type { ReactNode } from 'react';
import styles from './summoner-stats.module.css';

interface Props {
  player: SummonerMatchInfo;
}

/** The player's own figures; without them the champion's among all players; without those, blanks. */
export function SummonerStats({ player }: Props) {
  const { summonerStats, championStats, rolename, champion } = player;
  // Only a missing summonerStats leads to the fallbacks. Once it is there, a null byRole or
  // byChampion just drops its own block.
  if (!summonerStats) return championStats ? <ChampionStatsRow player={player} /> : <StatsPlaceholder />;
  const { byRole, byChampion } = summonerStats;
  return (
    <div className={cx(styles.line, styles.own)}>
      {byRole && (
        <SummonerStatBlock
          player={player}
          title={formatRoleStats(rolename)}
          stats={byRole}
          postfix={rolename && t('in {{rolename}}', { rolename: formatRolename(rolename) })}
        />
      )}
      {byChampion && (
        <SummonerStatBlock
          player={player}
          title={t('Champ stats')}
          stats={byChampion}
          postfix={champion && t('on {{champion}}', { champion: champion.name })}
        />
      )}
    </div>
  );
}

interface BlockProps extends Props {
  title: string;
  stats: GamesSummary & { kda?: number };
  /** Ends the tooltips' sentence. */
  postfix: Nullable<string>;
}

/**
 * Two games at 100 read "2 ∙ 100%". With no games there is no win rate to speak of, so "First
 * time" replaces all the figures, kda included; a kda that is undefined is left out together with
 * its dot.
 */
function SummonerStatBlock({ player, title, stats: { gameCount, winRate, kda }, postfix }: BlockProps) {
  // Takes the figure's name and returns the function that Tooltip wants, so both tooltips share
  // the player and the postfix.
  const explain = (name: string) => () => <SummonerStatTooltip {...{ player, name, postfix }} />;
  return (
    <Figure caption={title}>
      {gameCount === 0 ? (
        t('First time')
      ) : (
        <>
          <Tooltip tooltipFn={explain(t('Games Count'))}>
            <span>{gameCount}</span>
          </Tooltip>
          <Dot />
          <Tooltip tooltipFn={explain(t('Win Rate'))}>
            <WinRate winRate={winRate} />
          </Tooltip>
          {isDef(kda) && <KdaLabel kda={kda} />}
        </>
      )}
    </Figure>
  );
}

function SummonerStatTooltip({
  player,
  name,
  postfix,
}: Props & Pick<BlockProps, 'postfix'> & { name: string }) {
  // The season is the part of the patch before the first dot: "14.10" gives "14". Without a patch
  // the list is empty, season is undefined and React draws nothing for it.
  const [season] = player.patch?.split('.') ?? [];
  return (
    <>
      {t('Season')} {season} {formatQueueType(player.queueType)} <span className={styles.quiet}>{name}</span>{' '}
      {postfix}
    </>
  );
}

/**
 * The colour comes from the unrounded value: 2.04 is printed as 2.0 but already has the colour of
 * the next band.
 */
function KdaLabel({ kda }: { kda: number }) {
  return (
    <>
      <Dot />
      <span>
        <span style={{ color: kdaColorOf(kda) }}>{kda.toFixed(1)}</span>&nbsp;
        <span className={styles.unit}>{t('KDA')}</span>
      </span>
    </>
  );
}

/**
 * Each bound belongs to the lower band: 2 is still '#E54787', 3.5 still '#fff' and 5 still
 * '#1DC49B'. Zero has to be tested first, or it would fall into the band up to 2.
 */
function kdaColorOf(kda: number): string {
  if (kda === 0) return NEUTRAL_COLOR;
  if (kda <= 2) return '#E54787';
  if (kda <= 3.5) return '#fff';
  return kda <= 5 ? '#1DC49B' : '#85D0FF';
}

/**
 * Rates are tested with isDef and not for truth, so a pick rate of 0 reads "0.0%" while a missing
 * one becomes a dash.
 */
function ChampionStatsRow({ player: { championStats, patch } }: Props) {
  const { tier, winRate, pickRate, banRate } = championStats ?? {};
  return (
    <div className={cx(styles.line, styles.spread)}>
      <Figure caption={t('Tier')}>{tier}</Figure>
      <Figure caption={t('Win rate')}>
        {isDef(winRate) && <WinRate winRate={winRate} getWinRateColor={getSummonerWinRateColor} />}
      </Figure>
      <Figure caption={t('Pick rate')}>{isDef(pickRate) && formatPercent(pickRate, 1)}</Figure>
      <Figure caption={t('Ban rate')}>{isDef(banRate) && formatPercent(banRate, 1)}</Figure>
      <Figure caption={t('Patch')}>{patch}</Figure>
    </div>
  );
}

/**
 * Two blocks in the layout of the player's own figures, with bars of fixed width in place of the
 * text.
 */
function StatsPlaceholder() {
  const block = (
    <Figure caption={<span className={styles.blank} style={{ width: '7rem' }} />}>
      <span className={styles.blank} style={{ width: '2.2rem' }} />
      <Dot />
      <span className={styles.blank} style={{ width: '5.2rem' }} />
    </Figure>
  );
  return (
    <div className={cx(styles.line, styles.own)}>
      {block}
      {block}
    </div>
  );
}

/**
 * Any falsy child becomes the dash, a bare number 0 included, so a figure that may be zero has to
 * arrive as formatted text or as an element.
 */
function Figure({ caption, children }: { caption: ReactNode; children: ReactNode }) {
  return (
    <div className={styles.figure}>
      <div className={styles.caption}>{caption}</div>
      <div className={styles.value}>{children || <span className={styles.quiet}>—</span>}</div>
    </div>
  );
}

function Dot() {
  return <span className={styles.quiet}> ∙ </span>;
}
