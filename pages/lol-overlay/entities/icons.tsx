// Pictures that bear their tooltip. Without an identifier each is an empty slot of its size.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { SkillOrderColors } from '@corvantile/game-lol/format/colors';
import { summonerSpellIcon } from '@corvantile/game-lol/format/game-images';
import { SkillKeyLetter } from '@corvantile/game-lol/format/labels';
import { isSkillKey } from '@corvantile/game-lol/rules/champions/skill-keys';
import { abilityImageUrl, itemImageUrl, perkImageUrl } from '@corvantile/kit/images/addresses';
import { Picture, type PictureProps } from '@corvantile/kit/images/picture';
import { cx } from '@corvantile/kit/theme/cx';
import { AbilityTooltip, ItemTooltip, PerkTooltip, SummonerSpellTooltip } from './tooltips';
import { useSummonerSpell } from './use-summoner-spell';
import styles from './icons.module.css';

interface IconProps extends Pick<PictureProps, 'size' | 'className'> {
  name?: Nullable<string>;
}

/**
 * A missing id, an empty one or the number 0 counts as no entity; the text "0" does not.
 */
type ByRiotId = IconProps & { riotId?: Nullable<string | number> };

const KEY_COLORS = createDict<string>(SkillOrderColors);

/** `label` is the ability's key, shown in a corner. */
export function ChampionAbilityIcon({ slug, label, ...props }: IconProps & { slug: string; label?: string }) {
  // The letter appears only for a label that passes isSkillKey; otherwise the picture stands
  // alone, still with its tooltip.
  return (
    <AbilityTooltip slug={slug}>
      <span className={styles.ability}>
        <EntityPicture src={abilityImageUrl(slug)} {...props} />
        {isSkillKey(label) && (
          <span className={styles.key} style={{ color: KEY_COLORS[label] }}>
            {SkillKeyLetter[label]}
          </span>
        )}
      </span>
    </AbilityTooltip>
  );
}

export function ItemIconWithTooltip({ riotId, ...props }: ByRiotId) {
  // An item needs its name as well as its id. If either is missing, no address is passed, so the
  // slot stays empty and has no tooltip.
  if (!riotId || !props.name) return <EntityPicture {...props} />;
  return (
    <ItemTooltip riotId={riotId}>
      <EntityPicture src={itemImageUrl(riotId)} {...props} />
    </ItemTooltip>
  );
}

export function PerkIconWithTooltip({ riotId, ...props }: ByRiotId) {
  // Unlike an item, a rune is shown by its id alone, even without a name.
  if (!riotId) return <EntityPicture {...props} />;
  // className comes after the spread, so that the rune's own class joins the caller's instead of
  // being replaced by it.
  return (
    <PerkTooltip riotId={riotId}>
      <EntityPicture src={perkImageUrl(riotId)} {...props} className={cx(styles.rune, props.className)} />
    </PerkTooltip>
  );
}

/** `slug` may be the spell's number too. */
export function SummonerSpellIconWithTooltip({
  slug,
  name,
  ...props
}: IconProps & { slug?: Nullable<string> }) {
  // The picture and the tooltip go by the slug that the hook gives back. Without a name from the
  // caller the alternative text falls back to the spell's name, then to its slug.
  const spell = useSummonerSpell(slug);
  if (!spell) return <EntityPicture {...props} />;
  return (
    <SummonerSpellTooltip slug={spell.slug}>
      <EntityPicture src={summonerSpellIcon(spell.slug)} name={name ?? spell.name ?? spell.slug} {...props} />
    </SummonerSpellTooltip>
  );
}

/**
 * An address marks the picture as explained, so an empty slot lacks that class. The name goes no
 * further than the alternative text.
 */
function EntityPicture({ name, size = 30, className, ...props }: IconProps & PictureProps) {
  return (
    <Picture
      alt={name ?? ''}
      size={size}
      className={cx(styles.picture, props.src && styles.explained, className)}
      {...props}
    />
  );
}
