/*
 * Lays out the lobby grid: the players' cards, followed by the archetypes predicted for the lobby.
 * It holds no state, and passes the selection callback straight to the cards.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { ArchetypesList } from '../pieces/archetypes-list';
import type { LobbyArchetype } from '../records/archetypes';
import type { FormattedCompetitor, Summoner } from '../records/competitors';
import { CompetitorCard } from './competitor-card';
import styles from './lobby.module.css';

const LOBBY_SIZE = 8;

interface Props {
  competitors: readonly FormattedCompetitor[] | null;
  archetypes: readonly LobbyArchetype[] | null;
  gameSet: string;
  onSelectSummoner: (summoner: Summoner) => void;
}

export function LobbyScouterCompetitorsView({ competitors, archetypes, gameSet, onSelectSummoner }: Props) {
  // Null and an empty list both give eight nulls, and spreading null adds no props, so the cards
  // draw their placeholders. A shorter list is not padded: five competitors give five cards.
  const cards = competitors?.length ? competitors : Array.from({ length: LOBBY_SIZE }, () => null);
  return (
    <div className={styles.grid}>
      {cards.map((competitor, place) => (
        <CompetitorCard key={place} {...competitor} gameSet={gameSet} onClick={onSelectSummoner} />
      ))}
      <ArchetypesList
        {...{ archetypes, gameSet }}
        widgetTitle={t('Predicted Opponent Archetypes')}
        tooltipWidgetTitle={t(
          'Based on the stats of your lobby, these are the top 3 archetypes that are most likely to be played',
        )}
        emptyStateDescription={t('Sorry, looks like these summoners have not played the current Set yet')}
        className={styles.archetypes}
      />
    </div>
  );
}
