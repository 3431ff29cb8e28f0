/*
 * Draws the summary of a game: the power spikes of both teams, a table of lane opponents, and a
 * bar that compares the teams' net worth. The match data say who plays and who faces whom, while
 * the gold comes from the scoreboard. The pairs are made here, so the table below needs to know
 * nothing of the game mode.
 */
import { formatThousand } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { lolIcon } from '@corvantile/game-lol/format/game-images';
import { pairByIndex, pairByRole } from '@corvantile/game-lol/overlay/lane-pairs';
import type { GeneralMatchData, SummonerMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { Icon } from '@corvantile/kit/images/icon';
import { TeamPowerSpikes, VsBadge } from '@corvantile/kit/lol/power-spikes';
import { Panel, PanelHeader } from '@corvantile/kit/panels/panel';
import { useIsAramLike } from '../../state/match';
import { LaneTable } from './lane-table';
import type { Scoreboard } from './scoreboard';
import styles from './game-overview.module.css';

interface Props {
  match: GeneralMatchData;
  allies: readonly SummonerMatchData[];
  enemies: readonly SummonerMatchData[];
  scoreboard: Scoreboard;
}

/**
 * A player whose champion is not known yet is left out, so the list can be shorter than the team,
 * and an index in it is no index into the team.
 */
const championsOf = (team: Props['allies']) => team.map(({ champion }) => champion).filter(isDef);

export function GameSummary({ match, allies, enemies, scoreboard }: Props) {
  // Both functions take the two teams and give lane pairs, so only the choice depends on the mode.
  const pair = useIsAramLike() ? pairByIndex : pairByRole;
  const { BLUE, RED } = scoreboard.teamsNetWorth;
  return (
    <Panel>
      <PanelHeader>{t('Game summary')}</PanelHeader>
      <div className={styles.teams}>
        <TeamPowerSpikes
          teamName={t('Your Team')}
          champions={championsOf(allies)}
          teamPowerSpike={match.alliesTeamPowerSpikes}
          withLabels
        />
        <VsBadge />
        <TeamPowerSpikes
          teamName={t('Enemy Team')}
          champions={championsOf(enemies)}
          teamPowerSpike={match.enemiesTeamPowerSpikes}
          withLabels
          align="right"
        />
      </div>
      <LaneTable
        pairs={pair(allies, enemies)}
        players={scoreboard.players}
        currentRiotId={match.currentRiotId}
      />
      <MetricComparisonBar ours={BLUE} theirs={RED} />
    </Panel>
  );
}

function MetricComparisonBar({ ours, theirs }: { ours: number; theirs: number }) {
  const total = ours + theirs;
  // Before either side has gold, 0 / 0 would be NaN, so the bar is split in the middle. With 30000
  // against 20000 the share is 0.6, and the two parts grow by 0.6 and 0.4.
  const share = total ? ours / total : 0.5;
  const gold = <Icon src={lolIcon('gold-black')} />;
  return (
    <div className={styles.comparison}>
      <span className={styles.ours}>
        {gold}
        {formatThousand(ours)}
      </span>
      <div className={styles.shares}>
        <span className={styles.ours} style={{ flexGrow: share }} />
        <span className={styles.theirs} style={{ flexGrow: 1 - share }} />
      </div>
      <span className={styles.theirs}>
        {formatThousand(theirs)}
        {gold}
      </span>
    </div>
  );
}
