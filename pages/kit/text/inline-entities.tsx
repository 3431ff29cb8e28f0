// The game's things as they stand in a sentence. Each hands further attributes to its box, so it can bear a tooltip.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { SkillKeyColor } from '@corvantile/game-lol/format/colors';
import { summonerSpellIcon } from '@corvantile/game-lol/format/game-images';
import { SkillKeyLetter } from '@corvantile/game-lol/format/labels';
import type { ComponentProps } from 'react';
import { abilityImageUrl, championImageUrl, itemImageUrl, perkImageUrl } from '../images/addresses';
import { Picture } from '../images/picture';
import { RoundImage } from '../images/round-image';
import { cx } from '../theme/cx';
import styles from './rich-text.module.css';

/**
 * The name serves as the picture's alt text, which is empty when there is none. ChampionInline
 * also writes it out beside the picture.
 */
interface InlineProps extends ComponentProps<'span'> {
  name?: Nullable<string>;
}

/**
 * Both tables are read with whatever string a caller passes as abilityKey, so a lookup may find
 * nothing and needs a fallback.
 */
const KEY_COLORS = createDict<string>(SkillKeyColor);
const KEY_LETTERS = createDict<string>(SkillKeyLetter);

/**
 * Has a box of its own instead of InlinePicture, since its picture is round with a border and its
 * name is visible.
 */
export function ChampionInline({ slug, name, className, ...props }: InlineProps & { slug: string }) {
  return (
    <span className={cx(styles.inline, className)} {...props}>
      <RoundImage src={championImageUrl(slug)} alt={name ?? ''} imageSize={16} borderSize="thin" />
      <span className={styles.champion}>{name}</span>
    </span>
  );
}

export function ChampionAbilityInline({
  slug,
  abilityKey,
  ...props
}: InlineProps & { slug: string; abilityKey?: Nullable<string> }) {
  // The picture depends on the slug alone. Without a key it stands by itself; a key missing from
  // the tables is shown as it was passed, in the colour of the passive.
  return (
    <InlinePicture src={abilityImageUrl(slug)} {...props}>
      {abilityKey && (
        <span className={styles.key} style={{ color: KEY_COLORS[abilityKey] ?? SkillKeyColor.PASSIVE }}>
          {KEY_LETTERS[abilityKey] ?? abilityKey}
        </span>
      )}
    </InlinePicture>
  );
}

export function GameItemInline({ riotId, ...props }: InlineProps & { riotId: string | number }) {
  return <InlinePicture src={itemImageUrl(riotId)} {...props} />;
}

export function PerkInline({ slug, ...props }: InlineProps & { slug: string | number }) {
  return <InlinePicture src={perkImageUrl(slug)} {...props} />;
}

export function SummonerSpellInline({ slug, ...props }: InlineProps & { slug: string }) {
  return <InlinePicture src={summonerSpellIcon(slug)} {...props} />;
}

/**
 * The box shared by abilities, items, perks and summoner spells. className is joined with the
 * box's own class, and the remaining attributes go to the outer span. Children follow the picture;
 * ChampionAbilityInline uses that place for its key.
 */
function InlinePicture({ src, name, className, children, ...props }: InlineProps & { src: string }) {
  return (
    <span className={cx(styles.inline, className)} {...props}>
      <Picture src={src} alt={name ?? ''} size={16} loading="lazy" />
      {children}
    </span>
  );
}
