/*
 * Shows one competitor in full: a summary card, the last games and the archetypes that the player
 * is likely to target. The records arrive already formatted, and the pieces are the ones that the
 * lobby cards use. The view keeps no state of its own; going back is left to the parent, which
 * clears its selection.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { WidgetPanel } from '@corvantile/kit/panels/panel';
import { ArchetypesList } from '../pieces/archetypes-list';
import { CompetitorBadges } from '../pieces/badges';
import { RiotIdWithRank, SummonerIcon } from '../pieces/identity';
import { AvgPlaceAndGames, MostPlayedChampions, MostPlayedSynergies } from '../pieces/stats';
import type { FormattedCompetitor } from '../records/competitors';
import type { FormattedMatch } from '../records/matches';
import { LastGamesEmptyState, LastGamesSection } from './last-games';
import styles from './profile.module.css';

/**
 * Shared by the view and its summary card, so the view can pass its remaining props on whole, and
 * a field added here reaches the card too.
 */
interface SummaryProps {
  competitor: FormattedCompetitor;
  gameSet: string;
  onBack: () => void;
}

export function SummonerProfileView({
  matches,
  isMatchesLoading,
  ...summary
}: SummaryProps & { matches?: readonly FormattedMatch[]; isMatchesLoading: boolean }) {
  // The matches have three cases below. A filled list gives the section. An empty list is still
  // truthy, so it counts as known and brings the hint, while undefined counts as unknown and does
  // not.
  const { competitor, gameSet } = summary;
  return (
    <div className={styles.profile}>
      <ProfileSummaryCard {...summary} />
      {matches?.length ? (
        <LastGamesSection {...{ matches, gameSet }} />
      ) : (
        <LastGamesEmptyState isLoading={isMatchesLoading} isKnown={!!matches} />
      )}
      <ArchetypesList
        archetypes={competitor.archetypes}
        gameSet={gameSet}
        widgetTitle={t('Archetypes')}
        tooltipWidgetTitle={t(
          'Based on games played this patch, these are the archetypes that this player is likely to target',
        )}
        emptyStateDescription={t('Sorry, looks like this summoner has not played the current Set yet')}
      />
    </div>
  );
}

/**
 * Unlike the lobby card this needs a whole competitor, so it has no placeholder branch. It shows
 * the real Riot ID even on the user's own profile.
 */
function ProfileSummaryCard({
  competitor: { summoner, badges, metrics, champions, synergies },
  gameSet,
  onBack,
}: SummaryProps) {
  return (
    <WidgetPanel className={styles.summary} bodyClassName={styles.columns}>
      <div className={styles.header}>
        <button type="button" className={styles.back} onClick={onBack}>
          <Icon src={systemIcon('left-line-arrow')} alt={t('Back')} size={24} />
        </button>
        <SummonerIcon icon={summoner.icon} name={summoner.riotId} size={60} />
        <div className={styles.who}>
          <RiotIdWithRank {...summoner} />
          <CompetitorBadges badges={badges} className={styles.badges} />
        </div>
      </div>
      <AvgPlaceAndGames {...metrics} />
      <div className={styles.mostPlayed}>
        <MostPlayedChampions {...{ champions, gameSet }} />
        <MostPlayedSynergies {...{ synergies, gameSet }} />
      </div>
    </WidgetPanel>
  );
}
