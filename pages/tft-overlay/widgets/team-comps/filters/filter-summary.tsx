import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { CompositionsFilter, FilterByChampsMode } from '../choices';
import { ChampionIcon, ItemIcon } from './choice-grid';
import { PlainButton } from './filter-frame';
import type { TeamCompsFilter } from './filter-state';
import styles from './filters.module.css';

const BY_ITEMS = 'Here are some meta team comp recommendations based on your Item Pool';
const BY_CHAMPIONS = {
  [FilterByChampsMode.CARRY]:
    'Here are some meta team comp recommendations\nbased on your selected carry champions',
  [FilterByChampsMode.REGULAR]:
    'Here are some meta team comp recommendations\nbased on your selected champions',
};

interface Props {
  gameSet: string;
  filter: TeamCompsFilter;
  onUpdate: () => void;
}

/** Tells what a filter's result is based on. */
export function FilterSummary({ gameSet, filter, onUpdate }: Props) {
  const isByItems = filter.compositionsFilter === CompositionsFilter.BY_ITEMS;
  return (
    <aside className={styles.summary}>
      <p>{t(isByItems ? BY_ITEMS : BY_CHAMPIONS[filter.filterByChampsMode])}</p>
      <div className={styles.chosen}>
        {isByItems
          ? filter.filterByItemsValue.map((item, place) => (
              <ItemIcon key={place} gameSet={gameSet} item={item} size={20} />
            ))
          : filter.filterByChampsValue.map((champion) => (
              <ChampionIcon key={champion.slug} gameSet={gameSet} champion={champion} size={24} />
            ))}
        <PlainButton className={styles.update} onClick={onUpdate}>
          {t('Update filter')}
        </PlainButton>
      </div>
    </aside>
  );
}
