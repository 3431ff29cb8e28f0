/*
 * Draws what one component builds into, and details about whichever result the pointer is on. The
 * grid reports the pointer through onHighlight, ItemRecipesView holds that item in state, and the
 * side panel works out from it which champions the item suits. The panel reads the chosen
 * composition and the set's champions through hooks, so from above it needs no more than the set
 * and the item.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import type { ChampionRecord } from '@corvantile/kit/tft/records';
import { memo, useState } from 'react';
import { ItemGeneralInfo } from '../../entities/item-card';
import { ItemRecipeRow } from '../../entities/item-recipe-row';
import { useSelectedChampions } from '../../state/selected-champions';
import { useTftStaticData } from '../../state/set-data';
import { getChampionsByItem, getItemsBuiltFrom } from './recipes';
import styles from './items-cheat-sheet.module.css';

interface Props {
  gameSet: string;
  gameItems: readonly TftGameItem[];
  component: TftGameItem;
}

/** All that a component builds into, and beside it the details of the row under the pointer. */
export function ItemRecipesView(props: Props) {
  // Null while the pointer is on no row. The sheet mounts this view with the component's slug as
  // its key, so choosing another component also clears it.
  const [highlighted, setHighlighted] = useState<TftGameItem | null>(null);
  return (
    <>
      <CombinedItemsGrid {...props} onHighlight={setHighlighted} />
      {highlighted && <ItemGoodForPanel gameSet={props.gameSet} item={highlighted} />}
    </>
  );
}

/**
 * Each move of the pointer onto or off a row renders the parent anew. The spread props and the
 * state setter keep their identity then, so memo spares the whole grid that work. An inline
 * callback for onHighlight would undo this.
 */
const CombinedItemsGrid = memo(function CombinedItemsGrid({
  gameSet,
  gameItems,
  component,
  onHighlight,
}: Props & { onHighlight: (item: TftGameItem | null) => void }) {
  // The lookup gives null for an empty item list, and the grid then stays empty.
  return (
    <div className={styles.recipes}>
      {getItemsBuiltFrom(gameItems, component.slug)?.map((item, place) => (
        <ItemRecipeRow
          key={place}
          {...{ gameSet, item }}
          selectedItem={component}
          partSize={26}
          itemSize={30}
          onShow={() => onHighlight(item)}
          onHide={() => onHighlight(null)}
          className={styles.recipe}
        />
      ))}
    </div>
  );
});

function ItemGoodForPanel({ gameSet, item }: { gameSet: string; item: TftGameItem }) {
  const { carryChampions, compChampions } = useSelectedChampions();
  const all = useTftStaticData()?.connectedChampionsWithoutHidden;
  // Without a composition this is null. Both lists then get undefined and draw nothing, while the
  // item's general info stays.
  const suited = getChampionsByItem(carryChampions, compChampions, all, item.slug);
  return (
    <aside className={styles.details}>
      <ItemGeneralInfo gameSet={gameSet} item={item} className={styles.card} />
      <GoodForChampionsList
        gameSet={gameSet}
        title="Good for (From your comp)"
        champions={suited?.championsFromCompositionByItem}
      />
      <GoodForChampionsList
        gameSet={gameSet}
        title="Good for (Overall)"
        champions={suited?.allChampionsByItem}
      />
    </aside>
  );
}

function GoodForChampionsList({
  gameSet,
  title,
  champions,
}: {
  gameSet: string;
  title: string;
  champions?: ChampionRecord[];
}) {
  // Covers both a missing and an empty list, so a title never stands without champions under it.
  if (!champions?.length) return null;
  return (
    <section className={styles.goodFor} aria-label={t(title)}>
      <h3 className={styles.title}>{t(title)}</h3>
      <div className={styles.champions}>
        {champions.map((champion, place) => (
          <TftChampionCard
            key={place}
            {...{ gameSet, champion }}
            imageSize={36}
            showClasses
            activeOverride
            showItemsOnIcon={false}
          />
        ))}
      </div>
    </section>
  );
}
