/*
 * Draws one player of the lobby as a card with badges, metrics and the most played champions and
 * synergies. The competitor's fields are all optional, so the same markup also serves as a
 * placeholder: the pieces get undefined and show their own empty marks. A click hands the summoner
 * to the parent, which decides what opens; without a summoner the card has no click handler.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { WidgetPanel } from '@corvantile/kit/panels/panel';
import { cx } from '@corvantile/kit/theme/cx';
import { CompetitorBadges } from '../pieces/badges';
import { RiotIdWithRank, SummonerIcon } from '../pieces/identity';
import { AvgPlaceAndGames, EmptyValue, MostPlayedChampions, MostPlayedSynergies } from '../pieces/stats';
import type { FormattedCompetitor, Summoner } from '../records/competitors';
import styles from './lobby.module.css';

/**
 * Partial lets the lobby spread a competitor or null into the card. The game set alone is
 * required.
 */
interface Props extends Partial<FormattedCompetitor> {
  gameSet: string;
  onClick?: (summoner: Summoner) => void;
}

/** Without a summoner it holds the place of one whose profile has not come. */
export function CompetitorCard({
  summoner,
  badges,
  metrics,
  champions,
  synergies,
  isMyProfile,
  gameSet,
  onClick,
}: Props) {
  return (
    <WidgetPanel
      role="article"
      className={cx(styles.card, summoner && styles.opens, isMyProfile && styles.own)}
      headerClassName={styles.header}
      bodyClassName={styles.body}
      isInteractive={!!summoner}
      onClick={summoner && (() => onClick?.(summoner))}
      header={
        summoner ? (
          <CompetitorCardHeader summoner={summoner} isMyProfile={isMyProfile} />
        ) : (
          <>
            <SummonerIcon />
            <EmptyValue />
          </>
        )
      }
    >
      <CompetitorBadges badges={badges} />
      <AvgPlaceAndGames {...metrics} />
      <MostPlayedChampions {...{ champions, gameSet }} />
      <MostPlayedSynergies {...{ synergies, gameSet }} />
    </WidgetPanel>
  );
}

function CompetitorCardHeader({ summoner, isMyProfile }: { summoner: Summoner; isMyProfile?: boolean }) {
  // The label has to be passed after the summoner is spread below, or the real Riot ID would take
  // its place again. It also names the icon, so the image and the text agree on the user's own
  // card.
  const riotId = isMyProfile ? t('My Profile') : summoner.riotId;
  return (
    <>
      <SummonerIcon
        icon={summoner.icon}
        name={riotId}
        borderColor={isMyProfile ? 'var(--general-blue-200)' : undefined}
      />
      <RiotIdWithRank {...summoner} riotId={riotId} />
      <span className={styles.action}>{t('{{action}} Profile', { action: t('Open') })}</span>
      <Icon src={systemIcon('right-line-arrow')} alt={t('Open')} />
    </>
  );
}
