// What stands in the place of the recommendations while there are none.

import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { Button } from '@corvantile/kit/controls/button';
import { Picture } from '@corvantile/kit/images/picture';
import { LoadingSpinner } from '@corvantile/kit/marks/loading';
import { tftEmoteImage, tftRecommendationsImage } from '@corvantile/kit/tft/addresses';
import { RecommendationsTab } from '../choices';
import { BackFooter } from '../list/footers';
import styles from './recommendations.module.css';

const ADVICE = {
  [RecommendationsTab.ByChampions]:
    'Return here after you get more champions. In the meantime use the Meta Comp section',
  [RecommendationsTab.ByAugments]:
    'Return here after you get more augments. In the meantime use the Meta Comp section',
};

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

export function NoRecommendationsView({ tab, onBack }: { tab: RecommendationsTab; onBack: () => void }) {
  return (
    <>
      <div className={styles.empty}>
        <Picture src={tftEmoteImage('amumu-despair')} alt={t('Empty')} size={90} isCutOut />
        <h3 className={styles.emptyTitle}>{t("We can't recommend a comp yet")}</h3>
        <p>{t(ADVICE[tab])}</p>
        <Button size="H32" analyticsButtonName="Back" className={styles.back} onClick={() => onBack()}>
          {t('Back to Meta Comps')}
        </Button>
      </div>
      <BackFooter onBack={onBack} />
    </>
  );
}
