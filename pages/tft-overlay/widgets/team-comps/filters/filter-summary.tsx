/*
 * Renders a small panel that tells which choices a narrowed list answers: one sentence, an icon
 * per chosen item or champion, and a button that calls `onUpdate`. The wording and the icons both
 * come from the `question` prop, which is stored together with the result. Choices changed later
 * in the filter therefore leave this panel as it was.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { CompositionsFilter, FilterByChampsMode } from '../choices';
import { ChampionIcon, ItemIcon } from './choice-grid';
import { PlainButton } from './filter-frame';
import type { FilterQuestion } from './filter-state';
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
  question: FilterQuestion;
  onUpdate: () => void;
}

/** Tells what a filter's result is based on. */
export function FilterSummary({ gameSet, question, onUpdate }: Props) {
  // The kind decides both the sentence and the icons. Items are keyed by their place, because a
  // component may be there twice; champions are keyed by slug, so a slug must not repeat.
  const isByItems = question.compositionsFilter === CompositionsFilter.BY_ITEMS;
  return (
    <aside className={styles.summary}>
      <p>{t(isByItems ? BY_ITEMS : BY_CHAMPIONS[question.filterByChampsMode])}</p>
      <div className={styles.chosen}>
        {isByItems
          ? question.filterByItemsValue.map((item, place) => (
              <ItemIcon key={place} gameSet={gameSet} item={item} size={20} />
            ))
          : question.filterByChampsValue.map((champion) => (
              <ChampionIcon key={champion.slug} gameSet={gameSet} champion={champion} size={24} />
            ))}
        <PlainButton className={styles.update} onClick={onUpdate}>
          {t('Update filter')}
        </PlainButton>
      </div>
    </aside>
  );
}
