/*
 * Draws champions as round icons: alone, with a level, or in a titled row. ChampionAvatar is the
 * base of the other two and turns a slug into the image address for RoundImage. A missing slug is
 * allowed throughout and gives an empty disc.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TeamKind } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { ComponentProps, ReactNode } from 'react';
import { championImageUrl } from '../images/addresses';
import { RoundImage, type RoundImageProps } from '../images/round-image';
import { cx } from '../theme/cx';
import styles from './champion.module.css';

/** Blue is the user's team, whichever side of the map it has. */
export const TeamColor = {
  BLUE: 'var(--strong-cyan)',
  RED: 'var(--general-red-100)',
} as const satisfies Partial<Record<TeamKind, string>>;

/**
 * The address is derived from the slug, so src is taken out of the props.
 */
export interface ChampionAvatarProps extends Omit<RoundImageProps, 'src'> {
  slug?: Nullable<string>;
}

/**
 * A missing slug passes through && unchanged, so no address is built from it. The accessible name
 * falls back to the slug only when alt is null or undefined.
 */
export function ChampionAvatar({ slug, alt, ...props }: ChampionAvatarProps) {
  return <RoundImage src={slug && championImageUrl(slug)} alt={alt ?? slug ?? ''} {...props} />;
}

/**
 * The div's own props, className and style among them, go to the outer box. The disc is reached
 * through imageClassName.
 */
export interface ChampionPortraitProps
  extends
    ComponentProps<'div'>,
    Pick<
      ChampionAvatarProps,
      'slug' | 'alt' | 'borderColor' | 'borderSize' | 'imageSize' | 'isGreyscaleImage'
    > {
  name?: Nullable<string>;
  level?: Nullable<number>;
  /** The lower corner that holds the level. */
  levelSide?: 'left' | 'right';
  imageClassName?: string;
}

/** A champion's icon with its level. */
export function ChampionPortrait({
  slug,
  name,
  level,
  levelSide = 'right',
  alt,
  borderColor,
  borderSize,
  imageSize,
  isGreyscaleImage,
  imageClassName,
  className,
  ...props
}: ChampionPortraitProps) {
  // The accessible name is alt, then name, then the slug: with neither of the first two, undefined
  // goes on and ChampionAvatar falls back by itself. A level of 0 is treated like a missing one
  // and draws no number.
  return (
    <div className={cx(styles.portrait, imageSize !== undefined && styles.fitted, className)} {...props}>
      <ChampionAvatar
        {...{ slug, borderColor, borderSize, imageSize, isGreyscaleImage }}
        alt={alt ?? name ?? undefined}
        className={imageClassName}
      />
      {Boolean(level) && <span className={cx(styles.level, styles[levelSide])}>{level}</span>}
    </div>
  );
}

export interface ChampionsRowProps {
  title?: ReactNode;
  /**
   * A null entry is drawn as an empty disc, so the other champions keep their places.
   */
  champions: readonly Nullable<{ slug?: Nullable<string> }>[];
  reverseLayout?: boolean;
  /**
   * Champions whose slug is in this list get the accent border; the match is exact.
   */
  activeItemsSlugs?: readonly string[];
  className?: string;
  nameClassName?: string;
  listClassName?: string;
  itemClassName?: string;
}

export function ChampionsRow({
  title,
  champions,
  reverseLayout,
  activeItemsSlugs,
  ...classes
}: ChampionsRowProps) {
  // Keys are positions, because slugs can be missing or repeated. When the list is reordered,
  // React keeps the discs and gives them new slugs.
  return (
    <div className={cx(reverseLayout && styles.reversed, classes.className)}>
      {title && <div className={cx(styles.title, classes.nameClassName)}>{title}</div>}
      <div className={cx(styles.list, classes.listClassName)}>
        {champions.map((champion, index) => (
          <ChampionAvatar
            key={index}
            slug={champion?.slug}
            borderSize="thin"
            borderColor={activeItemsSlugs?.includes(champion?.slug ?? '') ? 'var(--greeny-blue)' : undefined}
            className={cx(styles.item, classes.itemClassName)}
          />
        ))}
      </div>
    </div>
  );
}
