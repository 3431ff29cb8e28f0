// The game's pictures with their version tags, which are read from the configuration at every call.

import { CDN_URL_NEW } from '@corvantile/corv-shared/common/consts/cdn';
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { getConfig } from '@corvantile/corv-shared/common/utils/config/config';
import {
  championAbilityImage,
  championImage,
  championPosterImage,
  gameItemIcon,
  lolAugmentsImage,
  perkIcon,
} from '@corvantile/game-lol/format/game-images';

/**
 * One tag serves portraits, posters, abilities, augments and the ability videos, so changing it
 * renews the addresses of all of them together. Items and perks have tags of their own.
 */
const championTag = () => getConfig().CDN_LOL_CHAMPION_DD_IMAGES_HASH;

export const championImageUrl = (slug: string) => championImage(slug, championTag());
export const championPosterUrl = (slug: string) => championPosterImage(slug, championTag());
export const abilityImageUrl = (slug: string) => championAbilityImage(slug, championTag());
export const augmentImageUrl = (id: string | number) => lolAugmentsImage(id, championTag());
export const itemImageUrl = (id: string | number) => gameItemIcon(id, getConfig().CDN_LOL_ITEMS_IMAGES_HASH);
export const perkImageUrl = (id: string | number) => perkIcon(id, getConfig().CDN_RUNES_IMAGES_HASH);

/**
 * The three files differ only in their ending: for the slug `x` they are `x.webm`, `x.mp4` and the
 * still `x.png`. The slug goes into the path as it is, so it must already be fit for an address.
 */
export function abilityVideoSources(slug: string) {
  // The tag is the query, so a new one makes a new address and the browser doesn't answer with its
  // stored old file.
  const file = (format: string) =>
    `${CDN_URL_NEW}/assets/lol/video/champion-abilities/${slug}.${format}?${championTag()}`;
  return { webm: file('webm'), mp4: file('mp4'), placeholder: file('png') };
}

/**
 * `name` is the icon's name within the `system-icons` set, such as `info` or `16-close`.
 */
export const systemIcon = (name: string) => figmaIcon('system-icons', name);
export const logoIcon = () => figmaIcon('corvantile-logo', 'logo-corvantile-collapsed');

/** `path` lies below the assets that all games share. */
export const commonAsset = (path: string) => `${CDN_URL_NEW}/assets/common/${path}`;
