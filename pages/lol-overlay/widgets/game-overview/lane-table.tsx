/*
 * Draws a table with one row for each pair of lane opponents, allies on one side and enemies on
 * the other. Each row looks its two players up in the scoreboard, works out the gold lead, and
 * hands it to both sides with opposite signs. A side shows portrait, name, full items and net
 * worth. In streamer mode the row swaps the players' names for champion names before a side gets
 * them.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { formatThousand } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { rolenameIcon } from '@corvantile/game-lol/format/game-images';
import { lolIcon } from '@corvantile/game-lol/format/game-images';
import { formatRolename } from '@corvantile/game-lol/format/labels';
import type { LanePair } from '@corvantile/game-lol/overlay/lane-pairs';
import { findPlayerInfo } from '@corvantile/game-lol/overlay/players-info';
import { Icon } from '@corvantile/kit/images/icon';
import { ChampionPortrait } from '@corvantile/kit/lol/champion';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import { tooltipContentFn } from '@corvantile/kit/tooltip/tooltip-content';
import { useStreamerMode } from '../../state/streamer-mode';
import type { Scoreboard, ScoredPlayer } from './scoreboard';
import styles from './lane-table.module.css';

/**
 * The indexes of the dots. Their number is also the maximum that the meter reports.
 */
const ITEM_SLOTS = [0, 1, 2, 3, 4, 5];

interface Props {
  pairs: readonly LanePair[];
  players: Scoreboard['players'];
  currentRiotId: Nullable<string>;
}

export function LaneTable({ pairs, ...props }: Props) {
  return (
    <div role="table">
      <div className={styles.head}>
        <GameOverviewItemsHeader className={styles.ally} />
        <span />
        <GameOverviewItemsHeader className={styles.enemy} />
      </div>
      {pairs.map((pair, index) => (
        <LaneMatchupRow key={index} pair={pair} {...props} />
      ))}
    </div>
  );
}

/**
 * Uses the same side and figures classes as LaneSide, so a change to those styles moves the
 * headings and the rows alike.
 */
function GameOverviewItemsHeader({ className }: { className?: string }) {
  return (
    <div className={cx(styles.side, className)}>
      <div className={styles.figures}>
        <Tooltip tooltipFn={tooltipContentFn(t('Items'))}>
          <Icon src={figmaIcon('item-type', 'attack-damage')} alt={t('Items')} size={14} />
        </Tooltip>
        <Tooltip tooltipFn={tooltipContentFn(t('Gold'))}>
          <Icon src={lolIcon('gold-black')} alt={t('Gold')} size={14} />
        </Tooltip>
        <Tooltip tooltipFn={tooltipContentFn(t('Gold difference'))}>
          <span>{t('GD')}</span>
        </Tooltip>
      </div>
    </div>
  );
}

function LaneMatchupRow({ pair, players, currentRiotId }: Omit<Props, 'pairs'> & { pair: LanePair }) {
  const areNamesHidden = useStreamerMode();
  const [allyChampion, enemyChampion] = [pair.ally?.champion, pair.enemy?.champion];
  // The pair tells who stands in the lane, the scoreboard what the player has by now: level, net
  // worth and items.
  const ally = pair.ally && findPlayerInfo(players, pair.ally, true);
  const enemy = pair.enemy && findPlayerInfo(players, pair.enemy, false);
  // The lead needs both net worths, so a lane with one player missing has no row at all. A missing
  // champion drops it too, as its name may have to replace the player's.
  if (!ally || !enemy || !allyChampion || !enemyChampion) return null;
  // The check for an ID comes first, so that two missing IDs don't count as a match and turn a
  // stranger into You. The result is used only while names are hidden.
  const allyAlias = ally.riotId && ally.riotId === currentRiotId ? t('You') : allyChampion.name;
  // With 8200 against 7000 the ally side gets 1200 and the enemy side -1200.
  const lead = ally.netWorth - enemy.netWorth;
  return (
    <div role="row" className={styles.row}>
      <LaneSide side="ally" player={ally} name={areNamesHidden ? allyAlias : ally.gameName} lead={lead} />
      <Icon src={rolenameIcon(pair.rolename)} alt={formatRolename(pair.rolename)} size={20} />
      <LaneSide
        side="enemy"
        player={enemy}
        name={areNamesHidden ? enemyChampion.name : enemy.gameName}
        lead={-lead}
      />
    </div>
  );
}

interface LaneSideProps {
  side: 'ally' | 'enemy';
  player: ScoredPlayer;
  name: string;
  /** Over the opponent, in gold; negative when behind. */
  lead: number;
}

/**
 * Only a positive lead is written, so the side that is ahead has the figure, and at a tie neither
 * has. An empty name leaves out its line.
 */
function LaneSide({ side, player, name, lead }: LaneSideProps) {
  return (
    <div className={cx(styles.side, styles[side])}>
      <ChampionPortrait
        slug={player.championSlug}
        level={player.level}
        levelSide={side === 'ally' ? 'right' : 'left'}
        borderColor="var(--side-color)"
        borderSize="thin"
        imageSize={36}
        className={styles.portrait}
      />
      {name && <div className={styles.name}>{name}</div>}
      <div className={styles.figures}>
        <CoreItemsDots count={player.coreItems} />
        <span className={styles.worth}>{formatThousand(player.netWorth)}</span>
        {lead > 0 && <span className={styles.lead}>+{formatThousand(lead)}</span>}
      </div>
    </div>
  );
}

/**
 * A dot is filled while its index is below the count: 2 fills the dots 0 and 1. A count above six
 * fills all of them and adds none.
 */
function CoreItemsDots({ count }: { count: number }) {
  return (
    <Tooltip tooltipFn={tooltipContentFn(t('Full items collected'))}>
      <span role="meter" aria-valuenow={count} aria-valuemax={ITEM_SLOTS.length} className={styles.dots}>
        {ITEM_SLOTS.map((slot) => (
          <span key={slot} className={cx(slot < count && styles.filled)} />
        ))}
      </span>
    </Tooltip>
  );
}
