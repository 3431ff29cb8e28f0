// What stands in the place of the recommendations while there are none.

import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { Button } from '@corvantile/kit/controls/button';
import { Picture } from '@corvantile/kit/images/picture';
import { LoadingSpinner } from '@corvantile/kit/marks/loading';
import { tftEmoteImage, tftRecommendationsImage } from '@corvantile/kit/tft/addresses';
import type { ReactNode } from 'react';
import { RecommendationsTab } from '../choices';
import { BackFooter } from '../list/footers';
import styles from './recommendations.module.css';

/**
 * These texts stay untranslated here and pass through `t` when the empty view renders. Each tab
 * needs an entry, as the lookup has no fallback.
 */
const ADVICE = {
  [RecommendationsTab.ByChampions]:
    'Return here after you get more champions. In the meantime use the Meta Comp section',
  [RecommendationsTab.ByAugments]:
    'Return here after you get more augments. In the meantime use the Meta Comp section',
};

/**
 * Offers only the way back while a search runs. The status role lets assistive technology announce
 * the text, and the tests find it by that role.
 */
export function RecommendationsLoadingView({ onBack }: { onBack: () => void }) {
  return (
    <>
      <div role="status" className={styles.loading}>
        <Picture src={tftRecommendationsImage('recommendations-loading-bg')} className={styles.backdrop} />
        <LoadingSpinner size="H24" />
        <p>{t('Recommending comps based on your recent battles, previous matches and how cool you are')}</p>
      </div>
      <BackFooter onBack={onBack} />
    </>
  );
}

/**
 * For a search that found nothing for the shown tab. The button and the footer both call `onBack`;
 * the arrow function keeps the click event from being passed along.
 */
export function NoRecommendationsView({ tab, onBack }: { tab: RecommendationsTab; onBack: () => void }) {
  return (
    <EmptyView title="We can't recommend a comp yet" advice={ADVICE[tab]} onBack={onBack}>
      <Button size="H32" analyticsButtonName="Back" className={styles.emptyButton} onClick={() => onBack()}>
        {t('Back to Meta Comps')}
      </Button>
    </EmptyView>
  );
}

/**
 * Used only when there are no cards to keep. The retry is named "Refresh" in the analytics because
 * it runs the same function as the footer's refresh button.
 */
export function FailedSearchView({ onRetry, onBack }: { onRetry: () => void; onBack: () => void }) {
  return (
    <EmptyView
      title="We couldn't look for comps"
      advice="Try again in a moment. In the meantime use the Meta Comp section"
      onBack={onBack}
    >
      <Button size="H32" analyticsButtonName="Refresh" className={styles.emptyButton} onClick={onRetry}>
        {t('Try again')}
      </Button>
    </EmptyView>
  );
}

interface EmptyProps {
  /**
   * Title and advice must be given untranslated, since `EmptyView` translates both. A caller that
   * used `t` first would have its text looked up twice.
   */
  title: string;
  advice: string;
  onBack: () => void;
  /** The way on. */
  children: ReactNode;
}

/**
 * The caller's button stands between the advice and the back footer, so there is a way back
 * whatever the children are.
 */
function EmptyView({ title, advice, onBack, children }: EmptyProps) {
  return (
    <>
      <div className={styles.empty}>
        <Picture src={tftEmoteImage('amumu-despair')} alt={t('Empty')} size={90} isCutOut />
        <h3 className={styles.emptyTitle}>{t(title)}</h3>
        <p>{t(advice)}</p>
        {children}
      </div>
      <BackFooter onBack={onBack} />
    </>
  );
}
