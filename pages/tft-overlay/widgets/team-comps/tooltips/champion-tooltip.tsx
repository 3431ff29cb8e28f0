/*
 * Lays out a champion's tooltip: a header with portrait and name, the synergy tags, then one block
 * for each item section. It makes no choice of items itself; `sections` arrives already picked,
 * cut and ordered. The set's record is preferred for name and cost, and the tags come from it
 * alone, so a champion without a record has none.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { championColorByCost } from '@corvantile/game-tft/format/colors';
import { Icon } from '@corvantile/kit/images/icon';
import { RoundImage } from '@corvantile/kit/images/round-image';
import { tftChampionIconImage, tftSynergyIcon } from '@corvantile/kit/tft/addresses';
import type { ChampionRecord, SynergyRef } from '@corvantile/kit/tft/records';
import { cx } from '@corvantile/kit/theme/cx';
import type { ChampionItemSection } from './champion-items';
import { ItemWithRecipe } from './item-tooltip';
import type { ItemsIndex } from './items-index';
import styles from './tooltips.module.css';

/**
 * The English titles go through `t` before they are shown, both as the heading and as the
 * section's accessible label.
 */
const SECTION_TITLES = {
  recommended: 'Recommended items',
  alternative: 'Alternative items',
  best: 'Best items',
};

interface Props extends Pick<ChampionRecord, 'name' | 'cost'> {
  gameSet: string;
  itemsIndex: ItemsIndex;
  slug: string;
  /** The set's record. Without it, `name` and `cost` stand in. */
  champion?: ChampionRecord;
  /**
   * Drawn in the given order and keyed by `kind`, so a kind may appear once at most.
   */
  sections: readonly ChampionItemSection[];
}

export function ChampionTooltipContent({ gameSet, itemsIndex, slug, champion, name, cost, sections }: Props) {
  // The first two tags share a row and the rest go into a second one: three synergies stand as two
  // and one.
  const tags = (champion?.synergies ?? []).map((synergy, place) => (
    <SynergyTag key={place} gameSet={gameSet} slug={synergy.slug} name={synergy.name} />
  ));
  return (
    <div className={styles.frame}>
      <div className={styles.header}>
        <RoundImage
          src={tftChampionIconImage(gameSet, slug)}
          imageSize={32}
          borderSize="thin"
          borderColor={championColorByCost(champion?.cost ?? cost)}
        />
        <span className="ellipsis">{champion?.name ?? name ?? slug}</span>
      </div>
      {tags.length > 0 && (
        <div>
          <div className={styles.tags}>{tags.slice(0, 2)}</div>
          {tags.length > 2 && <div className={cx(styles.tags, styles.moreTags)}>{tags.slice(2)}</div>}
        </div>
      )}
      {sections.map(({ kind, items }) => (
        <section key={kind} aria-label={t(SECTION_TITLES[kind])}>
          <h4 className={styles.title}>{t(SECTION_TITLES[kind])}</h4>
          <div className={styles.items}>
            {items.map((item, place) => (
              <ItemWithRecipe key={place} {...{ gameSet, itemsIndex }} slug={item.slug} name={item.name} />
            ))}
          </div>
        </section>
      ))}
    </div>
  );
}

/**
 * Without a slug there is no icon address to build, so the tag shows the name alone.
 */
export function SynergyTag({ gameSet, slug, name }: SynergyRef & { gameSet: string }) {
  return (
    <span className={styles.tag}>
      {slug && <Icon src={tftSynergyIcon(gameSet, slug)} size={12} />}
      <span className="ellipsis">{name}</span>
    </span>
  );
}
