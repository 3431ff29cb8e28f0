/*
 * Draws the two parts of a card's name line: the name as a heading and the rank as a coloured icon
 * with a short code. Both take their wording from player-texts and only add looks and a tooltip.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { NEUTRAL_COLOR, TierRankColor } from '@corvantile/game-lol/format/colors';
import type { LolSummonerRank } from '@corvantile/game-lol/types/ranks';
import { Picture } from '@corvantile/kit/images/picture';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import { formatShortRank, type ShownName } from './player-texts';
import styles from './summoner-labels.module.css';

/**
 * A substitute name comes without a riotId, which leaves the tooltip empty and the "real" style
 * off.
 */
export function SummonerNameLabel({ name: { text, riotId } }: { name: ShownName }) {
  return (
    <Tooltip tooltipFn={() => riotId && <div className={styles.riotId}>{riotId}</div>}>
      <h3 className={cx(styles.name, riotId && styles.real)}>{text}</h3>
    </Tooltip>
  );
}

/**
 * A rank without a colour of its own is drawn in the neutral one.
 */
export function RankLabel({ rank, division }: { rank: LolSummonerRank; division: Nullable<string> }) {
  return (
    <span className={styles.rank} style={{ color: TierRankColor[rank] ?? NEUTRAL_COLOR }}>
      <Picture src={figmaIcon('rank', `${rank}-rank`)} size={16} isCutOut />
      {formatShortRank(rank, division)}
    </span>
  );
}
