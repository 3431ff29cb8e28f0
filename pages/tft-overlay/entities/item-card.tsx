/*
 * Draws an item as a card with a header, its stats, a description and a recipe, each of the last
 * three only when there is data for it. ItemGeneralInfo feeds a game item into the same card but
 * passes on neither tier nor recipe, so those parts stay away. Stats are cleaned once at the top
 * of the card, and the header relies on that list.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { Markdown } from '@corvantile/kit/text/markdown';
import { CardBody, CardDivider, CardFrame, CardHeader } from '@corvantile/kit/tft/card';
import { TftItemIcon } from '@corvantile/kit/tft/item-icon';
import type { ItemRef } from '@corvantile/kit/tft/records';
import { isTftStatName, TftStatIcon } from '@corvantile/kit/tft/stat-icon';
import { TierBadge } from '@corvantile/kit/tft/tier-badge';
import { Fragment, type ReactNode } from 'react';
import styles from './item-card.module.css';

interface BonusStat extends ItemRef {
  value?: Nullable<string | number>;
}

export interface ItemCardProps extends ItemRef {
  gameSet: string;
  tier?: Nullable<string>;
  /**
   * Single entries may be null as well as the whole list. Both cases are handled before drawing.
   */
  bonusStats?: Nullable<readonly Nullable<BonusStat>[]>;
  description?: ReactNode;
  buildsFrom?: Nullable<readonly ItemRef[]>;
  className?: string;
}

export function ItemCard({
  gameSet,
  slug,
  name,
  tier,
  bonusStats,
  description,
  buildsFrom,
  className,
}: ItemCardProps) {
  // Drops null entries and those without a slug or with an empty or zero value. From null, a stat
  // of value 0 and one of value 150, only the last remains. Writing the slug again tells the type
  // checker that it is present.
  const stats =
    bonusStats?.flatMap((stat) => (stat?.slug && stat.value ? { ...stat, slug: stat.slug } : [])) ?? [];
  // A stat whose name the kit knows gets an icon, any other its written name. In the recipe a plus
  // stands before each part but the first, so two parts give one plus.
  return (
    <CardFrame className={className}>
      <CardHeader
        variant="accent"
        iconSize={64}
        icon={<TftItemIcon gameSet={gameSet} slug={slug} name={name} size={64} />}
        title={name}
        aside={tier && <TierBadge letter={tier} />}
      >
        {stats.length > 0 && (
          <div className={styles.stats}>
            {stats.map((stat, place) =>
              isTftStatName(stat.slug) ? (
                <ItemStatValue key={place} slug={stat.slug} value={stat.value} />
              ) : (
                <span key={place}>
                  {stat.name} <b>{stat.value}</b>
                </span>
              ),
            )}
          </div>
        )}
      </CardHeader>
      {description && <CardBody>{description}</CardBody>}
      {!!buildsFrom?.length && (
        <>
          <CardDivider />
          <div className={styles.recipe}>
            {buildsFrom.map((part, place) => (
              <Fragment key={place}>
                {place > 0 && '+'}
                <TftItemIcon gameSet={gameSet} slug={part.slug} name={part.name} size={36} />
              </Fragment>
            ))}
          </div>
        </>
      )}
    </CardFrame>
  );
}

/**
 * The value is any node, so callers can pass formatted text as well as a number.
 */
export function ItemStatValue({ slug, value }: { slug: string; value: ReactNode }) {
  return (
    <span className={styles.stat}>
      <TftStatIcon name={slug} size={16} />
      <b>{value}</b>
    </span>
  );
}

/** What an item does, without its tier and recipe. */
export function ItemGeneralInfo({
  gameSet,
  item: { slug, name, bonusStats, description },
  className,
}: {
  gameSet: string;
  className?: string;
  item: Pick<TftGameItem, 'slug' | 'name' | 'bonusStats' | 'description'>;
}) {
  // The description is Markdown text here, whereas the card takes a finished node. An empty one is
  // passed on as it is, and the card then leaves out its body.
  return (
    <ItemCard
      {...{ gameSet, slug, name, bonusStats, className }}
      description={description && <Markdown markdownText={description} className={styles.description} />}
    />
  );
}
