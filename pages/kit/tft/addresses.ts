// TFT's pictures. Whoever loads one in advance calls the same function as the view, and so has the same address.

import { CDN_URL_NEW } from '@corvantile/corv-shared/common/consts/cdn';
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { getConfig } from '@corvantile/corv-shared/common/utils/config/config';
import { TFT_IMAGES_VERSION as BUILT_VERSION } from '@corvantile/corv-shared/web-config/app.config';
import { commonAsset } from '../images/addresses';

/** `path` lies below TFT's images. */
export const tftImage = (path: string) => `${CDN_URL_NEW}/assets/tft/images/${path}`;

/**
 * The default version is read from the config at the time of each call, not when the module loads.
 * `rarity/cost-3.png` thus ends in `/rarity/cost-3.png?v=` and the version then in force.
 */
export const versionedTftImage = (path: string, version = getConfig().TFT_IMAGES_VERSION) =>
  `${tftImage(path)}?v=${version}`;

/**
 * Takes the version fixed in the build instead of the config's, so a change of the config leaves
 * item addresses as they are.
 */
export const tftGameItemImage = (set: string, slug: string) =>
  versionedTftImage(`game-items/${set}/${slug}.png`, BUILT_VERSION);

export const tftChampionIconImage = (set: string, slug: string) =>
  versionedTftImage(`champions/icons/${set}/${slug}.png`);

export const tftChampionThumbnailImage = (set: string, slug: string) =>
  versionedTftImage(`champions/thumbnail/${set}/${slug}.png`);

export const tftAugmentImage = (set: string, imageSlug: string) =>
  versionedTftImage(`hextech-augments/${set}/${imageSlug}.webp`);

/**
 * The set is part of the icon group's name and the slug gets the prefix `24-`. The version is the
 * build's, as for items.
 */
export const tftSynergyIcon = (set: string, slug: string) =>
  figmaIcon(`tft-synergies-${set}`, `24-${slug}`, `v=${BUILT_VERSION}`);

export const tftSynergyBackgroundImage = (style: string) => versionedTftImage(`synergies-bg/${style}.png`);

/**
 * Carries no version, so a changed picture under the same name keeps its address. The name `x`
 * gives `x.png`, or `x_headliner.png` for a headliner.
 */
export const tftSynergyBadgeImage = (name: string, isHeadliner?: boolean) =>
  tftImage(`synergies-badges/${name}${isHeadliner ? '_headliner' : ''}.png`);

export const tftRarityImage = (cost: number) => versionedTftImage(`rarity/cost-${cost}.png`);
export const tftRecommendationsImage = (name: string) => versionedTftImage(`recommendations/${name}.png`);
export const tftEmoteImage = (name: string) => tftImage(`emotes/${name}.webp`);

export const tftSystemIcon = (name: string) => figmaIcon('tft-system', name);
export const commonIconUrl = (name: string) => commonAsset(`icons/${name}.svg`);
/**
 * Tiers may come in capitals: `GOLD` gives `gold-rank`.
 */
export const rankIcon = (tier: string) => figmaIcon('rank', `${tier.toLowerCase()}-rank`);
export const corvLogoIcon = () => figmaIcon('corvantile-logo', 'logo-corvantile-collapsed-fixed');
