import {
  attachSummonerIconFallback,
  summonerIconUrl,
} from '@corvantile/corv-shared/common-lol-tft/utils/summoner-icon';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { RoundImage } from '@corvantile/kit/images/round-image';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import { tooltipContentFn } from '@corvantile/kit/tooltip/tooltip-content';
import type { Summoner } from '../records/competitors';
import { RankIconWithText } from './rank';
import styles from './identity.module.css';

interface IconProps {
  /** Without one the ring is empty. */
  icon?: string;
  name?: string;
  size?: number;
  borderColor?: string;
}

/** An icon that the CDN lacks comes from the mirror, and else is the default one. */
export function SummonerIcon({ icon, name, size = 32, borderColor }: IconProps) {
  return (
    <RoundImage
      src={icon && summonerIconUrl(icon)}
      alt={name}
      imageSize={size}
      borderSize="thin"
      borderColor={borderColor}
      imgRef={attachSummonerIconFallback}
    />
  );
}

/** Shows the game name, and the whole Riot ID under the pointer. Any other text stands as it is. */
export function RiotIdWithRank({ riotId, rank, division }: Omit<Summoner, 'icon'>) {
  const { gameName } = parseUserRiotId(riotId);
  return (
    <div className={styles.identity}>
      <Tooltip isDisabled={!gameName} className={tooltipBoxRaised} tooltipFn={tooltipContentFn(riotId)}>
        <span className={styles.name}>{gameName ?? riotId}</span>
      </Tooltip>
      <span className={styles.dot} />
      <RankIconWithText rank={rank} division={division} />
    </div>
  );
}
