/*
 * Shows the guide to a composition under tabs, one for each stage of the game. The late game has a
 * tab in every case, the mid and early game only if something is written for them. The parent owns
 * the active tab and learns of a change through `setActiveTab`. The remaining props are gathered
 * in `guide` and passed whole to the panel of the chosen stage.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { GamePlan } from '@corvantile/game-tft/rules/compositions/guide';
import { Button } from '@corvantile/kit/controls/button';
import { Tab, Tabs, TabsVariant } from '@corvantile/kit/controls/tabs';
import { memo } from 'react';
import { CompBoard } from '../board/comp-board';
import { GamePlanTab } from '../choices';
import { ScrollArea } from '../list/scroll-area';
import { type GuideProps, LateGamePlanPanel } from './late-game-plan-panel';
import { DetailSection } from './pieces';
import styles from './detail.module.css';

/**
 * The order is that of the tabs, which run backwards from the late game. `plan` names a field of
 * the composition, and `as const` keeps it a literal so that `composition[plan]` passes the type
 * check.
 */
const EARLIER_STAGES = [
  { tab: GamePlanTab.MidGame, plan: 'midGamePlan', label: 'Mid Game', title: 'Mid game plan' },
  { tab: GamePlanTab.EarlyGame, plan: 'earlyGamePlan', label: 'Early Game', title: 'Early game plan' },
] as const;

interface Props extends GuideProps {
  activeTab: GamePlanTab;
  setActiveTab: (tab: GamePlanTab) => void;
  displaysCount: number;
  openFullCompInfoSecondScreen: () => void;
}

/** A composition's guide, stage by stage. */
export const CompDetailPanel = memo(function CompDetailPanel({
  activeTab,
  setActiveTab,
  displaysCount,
  openFullCompInfoSecondScreen,
  ...guide
}: Props) {
  const stages = EARLIER_STAGES.filter(({ plan }) => isWritten(guide.composition[plan]));
  // Searched among the written stages only, so a stage without content is not drawn. For the late
  // game the result is `undefined`, and `LateGamePlanPanel` is drawn in its place.
  const stage = stages.find(({ tab }) => tab === activeTab);
  return (
    <div className={styles.panel}>
      <div className={styles.tabRow}>
        <Tabs variant={TabsVariant.Page} value={activeTab} onChange={setActiveTab}>
          <Tab value={GamePlanTab.LateGame} label={t('Late Game')} />
          {stages.map(({ tab, label }) => (
            <Tab key={tab} value={tab} label={t(label)} />
          ))}
        </Tabs>
        {/* On a single display the guide's window would cover the game. */}
        {displaysCount > 1 && (
          <Button
            size="H32"
            color="secondary"
            analyticsButtonName="Open full comp info in the second screen"
            className={styles.fullGuide}
            onClick={openFullCompInfoSecondScreen}
          >
            {t('Open full guide')}
          </Button>
        )}
      </div>
      {activeTab === GamePlanTab.LateGame && <LateGamePlanPanel {...guide} />}
      {stage && <GamePlanStagePanel title={stage.title} plan={guide.composition[stage.plan]} {...guide} />}
    </div>
  );
});

/** A stage that the author has left out arrives as an empty board without advice. */
function isWritten({ advice, mapState }: GamePlan): boolean {
  // Either is enough: advice with an empty board counts, and so does a single champion without
  // advice. A board with only summoned units does not.
  return !!advice || Object.values(mapState).some((slot) => slot.champion);
}

/**
 * The advice has a scroll area of its own inside the one of the panel, and is left out if empty.
 * It is shown as written, while the tab labels go through `t`.
 */
function GamePlanStagePanel({
  title,
  plan,
  gameSet,
  tooltips,
}: GuideProps & { title: string; plan: GamePlan }) {
  return (
    <ScrollArea className={styles.body}>
      <DetailSection title={title}>
        <div className={styles.columns}>
          <CompBoard mapState={plan.mapState} {...{ gameSet, tooltips }} />
          {plan.advice && <ScrollArea className={styles.advice}>{plan.advice}</ScrollArea>}
        </div>
      </DetailSection>
    </ScrollArea>
  );
}
