/*
 * Renders metrics, synergies and carousel items in a scroll area and, once opened, tabs with
 * player boards by level below it. The opened flag and the active tab live in the panel, while the
 * content comes from the stats object. Levels without boards are dropped first, and what is left
 * decides whether the tabs and the toggle appear. The active tab then serves as a key into stats,
 * and the boards found there are spread into rows of champion cards.
 */
import { formatIndicator } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Tab, Tabs, TabsVariant } from '@corvantile/kit/controls/tabs';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { cx } from '@corvantile/kit/theme/cx';
import { memo, useState } from 'react';
import type { CompStats, CompStatsBoard } from '../../../compositions/stats';
import { compAvgPlaceColor, CompMetrics } from '../cards/comp-metrics';
import { ScrollArea } from '../list/scroll-area';
import { CarouselPriorityItems, DetailSection, ShowMoreToggle } from './pieces';
import { SynergiesList } from './synergies-list';
import styles from './detail.module.css';

/**
 * The values double as property names of CompStats and of LEVEL_LABELS, so they must match both.
 * Their order here is the order of the tabs.
 */
export const CompStatsBoardTab = { Level8: 'level8', Level9: 'level9' } as const;
export type CompStatsBoardTab = EnumValue<typeof CompStatsBoardTab>;

/**
 * Keys for t, which translates them at render.
 */
const LEVEL_LABELS = { level8: 'Level 8', level9: 'Level 9' };

interface Props {
  gameSet: string;
  stats: CompStats;
  defaultTab: CompStatsBoardTab;
}

/** How a composition without a guide has done, and the boards that players have made of it. */
export const CompStatsDetail = memo(function CompStatsDetail({ gameSet, stats, defaultTab }: Props) {
  // The prop sets the first tab only; changing it later does not move a mounted panel to another
  // tab.
  const [activeTab, setActiveTab] = useState(defaultTab);
  const [isOpened, setIsOpened] = useState(false);
  // A missing and an empty list both drop out: with no boards in level8 and three in level9 this
  // is ['level9'], so one tab is shown.
  const levels = Object.values(CompStatsBoardTab).filter((level) => stats[level]?.length);
  return (
    <div className={styles.panel}>
      <ScrollArea className={styles.body}>
        <CompMetrics {...stats.metrics} className={styles.metrics} />
        {!!stats.synergies?.length && (
          <DetailSection title="full synergy list">
            <SynergiesList gameSet={gameSet} synergies={stats.synergies} />
          </DetailSection>
        )}
        {!!stats.items?.length && (
          <DetailSection title="carousel priority">
            <CarouselPriorityItems gameSet={gameSet} items={stats.items} />
          </DetailSection>
        )}
      </ScrollArea>
      {isOpened && levels.length > 0 && (
        <>
          <Tabs variant={TabsVariant.Page} value={activeTab} onChange={setActiveTab}>
            {levels.map((level) => (
              <Tab key={level} value={level} label={t(LEVEL_LABELS[level])} className={styles.levelTab} />
            ))}
          </Tabs>
          <ScrollArea className={cx(styles.body, styles.boards)}>
            {stats[activeTab]?.map((board, place) => (
              <CompBoardRow key={place} {...board} />
            ))}
          </ScrollArea>
        </>
      )}
      {levels.length > 0 && (
        <ShowMoreToggle isOpened={isOpened} toggleIsOpened={() => setIsOpened(!isOpened)} />
      )}
    </div>
  );
});

/**
 * The board brings its own gameSet, which is used here instead of the panel's. Champions are keyed
 * by position, so one may stand twice on a board. Without an average place the whole block is left
 * out.
 */
function CompBoardRow({ gameSet, averagePlace, champions }: CompStatsBoard) {
  return (
    <div className={styles.boardRow}>
      {isDef(averagePlace) && (
        <div className={styles.place}>
          {t('Avg. place')}
          <b style={{ color: compAvgPlaceColor(averagePlace) }}>{formatIndicator(averagePlace, 2)}</b>
        </div>
      )}
      <div className={styles.boardChampions}>
        {champions.map((champion, place) => (
          <TftChampionCard
            key={place}
            {...{ gameSet, champion }}
            items={champion.carryItems}
            showRecommendedItemsOnIcon={false}
            imageSize={40}
            className={cx(!champion.isHighlighted && styles.unchanged)}
          />
        ))}
      </div>
    </div>
  );
}
