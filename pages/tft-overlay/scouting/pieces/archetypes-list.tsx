/*
 * Shows a titled list of archetypes, each as a pair of synergies beside its champions, and reports
 * to the scouting tracker that it was displayed. The lobby grid and the profile both use it and
 * pass in their own texts. A filled array gives rows, an empty one gives the empty state with its
 * explanation, and null gives the empty state without a word about the players.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { WidgetPanel } from '@corvantile/kit/panels/panel';
import { tWithElements } from '@corvantile/kit/text/translate-with-elements';
import { tftSystemIcon } from '@corvantile/kit/tft/addresses';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { SynergyPair } from '@corvantile/kit/tft/synergy-hexagon';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import { use, useEffect } from 'react';
import type { LobbyArchetype } from '../records/archetypes';
import { ScoutingTracker } from '../tracker';
import styles from './archetypes-list.module.css';

interface Props {
  /** Null while they are not known, which says nothing about the players. */
  archetypes: Nullable<readonly LobbyArchetype[]>;
  gameSet: string;
  widgetTitle: string;
  tooltipWidgetTitle: string;
  emptyStateDescription: string;
  className?: string;
}

export function ArchetypesList({
  archetypes,
  gameSet,
  widgetTitle,
  tooltipWidgetTitle,
  emptyStateDescription,
  className,
}: Props) {
  const tracker = use(ScoutingTracker);
  // The tracker is the sole dependency, so new archetypes do not report another display, and an
  // empty list is reported too. The arrow returns the call's result to React, so the tracker's
  // method has to return nothing or a cleanup function.
  useEffect(() => tracker?.liveCompanionArchetypesDisplayed(), [tracker]);
  // Built as an element because it replaces a placeholder in the translated title, which lets a
  // translation decide where the icon stands.
  const info = (
    <Tooltip
      className={tooltipBoxRaised}
      tooltipFn={() => <p className={styles.explanation}>{tooltipWidgetTitle}</p>}
    >
      <Icon src={systemIcon('info')} alt={t('Info')} className={styles.info} />
    </Tooltip>
  );
  return (
    <WidgetPanel className={cx(styles.panel, className)} bodyClassName={styles.body}>
      {archetypes?.length ? (
        <>
          <h3 className={styles.title}>{tWithElements('{{widgetTitle}} {{info}}', { widgetTitle, info })}</h3>
          {archetypes.map((archetype, place) => (
            <ArchetypeRow key={place} {...archetype} gameSet={gameSet} />
          ))}
        </>
      ) : (
        <ArchetypesEmptyState description={archetypes ? emptyStateDescription : null} />
      )}
    </WidgetPanel>
  );
}

/**
 * Draws the champions as they come: formatArchetype has already limited them to six and put the
 * most expensive first.
 */
function ArchetypeRow({ synergies, champions, gameSet }: LobbyArchetype & { gameSet: string }) {
  return (
    <div className={styles.row}>
      <SynergyPair {...{ synergies, gameSet }} className={styles.pair} />
      {champions.map((champion, place) => (
        <TftChampionCard key={place} {...{ champion, gameSet }} imageSize={40} showItemsOnIcon={false} />
      ))}
    </div>
  );
}

/**
 * A null description leaves the paragraph empty, while the icon and the heading stay the same.
 */
function ArchetypesEmptyState({ description }: { description: string | null }) {
  return (
    <div className={styles.empty}>
      <Icon src={tftSystemIcon('synergy-all')} alt={t('All synergies')} size={48} color="var(--gray-500)" />
      <h3 className={styles.title}>{t('Archetypes')}</h3>
      <p className={styles.description}>{description}</p>
    </div>
  );
}
