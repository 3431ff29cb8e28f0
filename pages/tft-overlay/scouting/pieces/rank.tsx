/*
 * Turns a tier and a division into a label and an icon. The icon uses the long label without a
 * division as its alternative text, and the combined piece puts the short one beside it.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { formatPlayerRank } from '@corvantile/game-lol/format/labels';
import { type LolSummonerRank, TierWithoutDivision } from '@corvantile/game-lol/types/ranks';
import { Picture } from '@corvantile/kit/images/picture';
import { rankIcon } from '@corvantile/kit/tft/addresses';
import styles from './identity.module.css';

type Division = Nullable<string | number>;

const NUMERALS = ['I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X'];

/** "Gold 4", or short "G 4". The highest tiers have no divisions. */
export function formatRankText(rank: SummonerTier, division?: Division, short = false): string {
  const label = formatPlayerRank(rank.toLowerCase() as LolSummonerRank, short) ?? '';
  if (!division || rank === 'UNRANKED' || isStrEnumValue(TierWithoutDivision, rank)) return label;
  // Divisions come as numerals or as numbers. "IV" stands at index 3 and becomes 4. The number 4
  // is not in the list, so indexOf gives -1, the sum is 0 and the value itself is used.
  return `${label} ${NUMERALS.indexOf(String(division)) + 1 || division}`;
}

export function RankIcon({ rank }: { rank: SummonerTier }) {
  return <Picture src={rankIcon(rank)} alt={formatRankText(rank)} isCutOut size={16} />;
}

/** A player without a rank has the icon alone. */
export function RankIconWithText({ rank, division }: { rank: Nullable<SummonerTier>; division: Division }) {
  // Past this line the tier is a real one. Its short text loses the spaces, so "G 4" is shown as
  // "G4".
  if (!rank || rank === 'UNRANKED') return <RankIcon rank="UNRANKED" />;
  return (
    <span className={styles.rank}>
      <RankIcon rank={rank} />
      {formatRankText(rank, division, true).replaceAll(' ', '')}
    </span>
  );
}
