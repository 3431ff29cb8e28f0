/*
 * Shows the final state of a guide's composition: the board with its synergies and items, and
 * further advice on demand. One local flag decides whether the upgrades, the description and the
 * alternative champions are rendered under the final team. The same three guide props travel down
 * through the panel, and the tooltip renderers are handed on to the board and the lists that need
 * them.
 */
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { useState } from 'react';
import { CompBoard } from '../board/comp-board';
import { ScrollArea } from '../list/scroll-area';
import type { CompTooltipRenderers } from '../tooltips/tooltip-renderers';
import { AlternativeChampionsList, AlternativeItemsList } from './alternatives';
import { CompUpgrades } from './comp-upgrades';
import { CarouselPriorityItems, DetailSection, ShowMoreToggle } from './pieces';
import { SynergiesList } from './synergies-list';
import styles from './detail.module.css';

/**
 * Exported as one bundle, so a parent can spread it whole, as the panel does for FinalTeam.
 */
export interface GuideProps {
  gameSet: string;
  composition: TeamComposition;
  tooltips: CompTooltipRenderers;
}

export function LateGamePlanPanel(guide: GuideProps) {
  const { gameSet, composition, tooltips } = guide;
  const { description, championsOptions } = composition;
  // The flag belongs to the mounted panel, so mounting it anew starts closed again.
  const [isOpened, setIsOpened] = useState(false);
  // The toggle stands outside the scroll area and so does not scroll away with the content.
  // Closing unmounts the extra sections rather than hiding them, and any state inside them is
  // lost.
  return (
    <>
      <ScrollArea className={styles.body}>
        <FinalTeam {...guide} />
        {isOpened && <CompUpgrades {...{ gameSet, composition }} />}
        {isOpened && description && (
          <DetailSection title="general info">
            <ScrollArea className={styles.text}>{description}</ScrollArea>
          </DetailSection>
        )}
        {isOpened && championsOptions && (
          <DetailSection title="alternative champions">
            <AlternativeChampionsList options={championsOptions} {...{ gameSet, tooltips }} />
          </DetailSection>
        )}
      </ScrollArea>
      <ShowMoreToggle isOpened={isOpened} toggleIsOpened={() => setIsOpened(!isOpened)} />
    </>
  );
}

/**
 * The part that stays visible whether the panel is opened or closed.
 */
function FinalTeam({ gameSet, composition, tooltips }: GuideProps) {
  // compSynergies and compBuilderState are read without a guard and must be present; the other two
  // may be missing, and their sections are then left out.
  const { compBuilderState, compSynergies, carouselPriority, championsWithAlternativeItems } = composition;
  return (
    <div className={styles.columns}>
      <DetailSection title="formation">
        <CompBoard mapState={compBuilderState.mapState} {...{ gameSet, tooltips }} />
      </DetailSection>
      <div className={styles.side}>
        {compSynergies.length > 0 && (
          <DetailSection title="full synergy list">
            <SynergiesList gameSet={gameSet} synergies={compSynergies} />
          </DetailSection>
        )}
        {!!carouselPriority?.length && (
          <DetailSection title="carousel priority">
            <CarouselPriorityItems
              gameSet={gameSet}
              items={carouselPriority}
              renderItemTooltip={tooltips.renderForItem}
            />
          </DetailSection>
        )}
        {!!championsWithAlternativeItems?.length && (
          <DetailSection title="alternative items">
            <AlternativeItemsList champions={championsWithAlternativeItems} {...{ gameSet, tooltips }} />
          </DetailSection>
        )}
      </div>
    </div>
  );
}
