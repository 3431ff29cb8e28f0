/*
 * Draws the card that explains a champion: a large picture with rarity, tier, synergies and items
 * laid into it, then a strip with name and cost, then the first ability. `TftChampionInfoCard`
 * keeps the name, abilities, mana and class for itself and hands all its other props to `Splash`.
 * The parts depend on their data, so a sparse record gives a shorter card, not an error.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Icon } from '../images/icon';
import { Picture } from '../images/picture';
import { cx } from '../theme/cx';
import { tftChampionThumbnailImage, tftRarityImage, tftSystemIcon } from './addresses';
import { CardBody, CardFrame, CardHeader, CardRichText } from './card';
import { TftItemIcon } from './item-icon';
import type { ChampionRecord, ItemSlots } from './records';
import { TftStatIcon, TftStatName } from './stat-icon';
import { TftSynergyIcon } from './synergy-icon';
import { TierBadge } from './tier-badge';
import styles from './champion-card.module.css';

interface Props extends Pick<ChampionRecord, 'slug' | 'name' | 'cost' | 'synergies' | 'abilities' | 'mana'> {
  gameSet: string;
  tier?: Nullable<string>;
  headlinerSynergySlug?: Nullable<string>;
  /**
   * Off when left out, so a caller has to ask for the items even if it passes them.
   */
  showItems?: boolean;
  items?: ItemSlots;
  className?: string;
}

export function TftChampionInfoCard({ name, abilities, mana, className, ...splash }: Props) {
  // Read from `splash` instead of being destructured with the others. Taking it out in the
  // parameter list would remove it from the rest, and `Splash` would lose the rarity picture.
  const { cost } = splash;
  // Further abilities are ignored. A missing list, an empty one or an entry without `flatData`
  // gives undefined, which leaves out the ability's header and its text alike.
  const ability = abilities?.[0]?.flatData;
  // The cost is turned into a boolean before the `&&`, since a cost of 0 would otherwise be drawn
  // as the text 0. Zero or no cost leaves out the coin as well. The mana stands in the ability's
  // header, so without an ability it is not shown either.
  return (
    <CardFrame className={cx(styles.infoCard, className)}>
      <Splash {...splash} />
      <CardHeader
        variant="strip"
        title={name}
        aside={
          !!cost && (
            <>
              <Icon src={tftSystemIcon('coin')} alt="coins icon" color="var(--general-gold-200)" />
              {cost}
            </>
          )
        }
      />
      {ability && (
        <CardHeader
          variant="accent"
          titleWeight="regular"
          iconSize={40}
          icon={<Picture src={ability.icon} size={40} />}
          title={ability.name}
          aside={
            mana && (
              <>
                <TftStatIcon name={TftStatName.Mana} size={16} />
                {mana.startValue} / {mana.maxValue}
              </>
            )
          }
        />
      )}
      {ability?.description && (
        <CardBody>
          <CardRichText markdownText={ability.description} />
        </CardBody>
      )}
    </CardFrame>
  );
}

/**
 * `tier` here is a single letter for the badge, whereas the champion record holds an object from
 * which the card passes `overall`.
 */
function Splash({ gameSet, slug, cost, tier, synergies, headlinerSynergySlug, showItems, items }: Props) {
  // A cost of 3 asks for `rarity/cost-3.png`, while a cost of 1 has no rarity picture. The
  // headliner's slug is checked before it is compared, or a synergy without a slug would match an
  // absent headliner. Empty item slots are filtered out first, and the place is the key because a
  // champion may hold the same item twice.
  return (
    <div className={styles.splash}>
      <Picture src={slug && tftChampionThumbnailImage(gameSet, slug)} className={styles.art} />
      {isDef(cost) && cost > 1 && (
        <Picture
          src={tftRarityImage(cost)}
          alt={t('Champion cost {{cost}}', { cost })}
          isCutOut
          className={styles.rarity}
        />
      )}
      {tier && <TierBadge letter={tier} className={styles.tier} />}
      <div className={styles.foot}>
        <div className={styles.synergies}>
          {synergies?.map((synergy, place) => (
            <div key={place} className={styles.synergy}>
              <TftSynergyIcon
                gameSet={gameSet}
                slug={synergy.slug}
                name={synergy.name}
                isHeadlinerSynergy={!!headlinerSynergySlug && synergy.slug === headlinerSynergySlug}
              />
              <span className="ellipsis">{synergy.name}</span>
            </div>
          ))}
        </div>
        {showItems &&
          items
            ?.filter(isDef)
            .map((item, place) => (
              <TftItemIcon key={place} gameSet={gameSet} slug={item.slug} name={item.name} size={32} />
            ))}
      </div>
    </div>
  );
}
