// The addresses of the game's own art: champions, items, runes, ranks and roles, and of our icons for it.
// A `hash` is the version of a family of images, from the configuration; a new one gets past the caches.

import { summonerIconUrl } from '@corvantile/corv-shared/common-lol-tft/utils/summoner-icon';
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { ChallengeTier, type Rolename } from '../api/dynamic/enums.generated';
import { lolImage, resized, uiImage } from './cdn';

/**
 * The slug is lowered for the file name: MonkeyKing with the hash v9 ends in
 * `icons/monkeyking.png?v9`.
 */
export const championImage = (slug: string, hash: string) =>
  lolImage(`dd/champions/icons/${slug.toLowerCase()}.png?${hash}`);
/**
 * `championPosterW400Image` spells out this same path, so a move of the folder has to be made in
 * both.
 */
export const championPosterImage = (slug: string, hash: string) =>
  lolImage(`dd/champions/backgrounds/${slug.toLowerCase()}.jpg?${hash}`);
/**
 * Keeps the letter case, unlike the champion's icon and poster: AhriQ stays `AhriQ.png`.
 */
export const championAbilityImage = (slug: string, hash: string) =>
  lolImage(`dd/champions/abilities/${slug}.png?${hash}`);
/**
 * A numeric id and its text give the same address, since the slug goes into the path as it stands.
 */
export const gameItemIcon = (slug: string | number, hash: string) =>
  lolImage(`dd/game-items/${slug}.png?${hash}`);
export const perkIcon = (slug: string | number, hash: string) => lolImage(`perks/${slug}.png?${hash}`);
// @unused
export const runesPathIcon = (slug: string | number, hash: string) => lolImage(`perks/${slug}.svg?${hash}`);
// @unused
export const shardIcon = (slug: string | number, hash: string) => lolImage(`perks/${slug}.svg?${hash}`);
/**
 * The `v2` is a fixed part of the folder's name and does not follow `hash`.
 */
export const lolAugmentsImage = (slug: string | number, hash: string) =>
  lolImage(`arena-augments-v2/${slug}.png?${hash}`);
// @unused
export const proPlayerImage = (img: string, hash: string) => lolImage(`pro-players-icon/${img}.png?${hash}`);
// @unused
export const proTeamIcon = (img: string, hash: string) => lolImage(`pro-teams-icons/${img}.png?${hash}`);

/**
 * Without a hash the address stays the same when the image is replaced, so a cache may go on
 * showing the old one.
 */
export const summonerSpellIcon = (slug: string) => lolImage(`dd/summoner-spells/${slug}.png`);
// @unused
export const championLandscapeImage = (slug: string) =>
  lolImage(`champions-backgrounds/landscape/${slug.toLowerCase()}.png?1`);
// @unused
export const championSmallBackgroundImage = (slug: string) =>
  lolImage(`champions/bg-sm/${slug.toLowerCase()}.jpg`);
// @unused
export const getSocialCommunitiesChampionBackground = (slug: string) =>
  lolImage(`champions-backgrounds/380x270/${slug}.png?8`);
// @unused
export const championClassIconNew = (slug: string) => lolImage(`champions-classes/${slug}.svg`);
// @unused
export const championFilterRankIcon = (slug: string) =>
  lolImage(`champion-filter-rank/${slug.toLowerCase()}.svg`);
// @unused
export const summonerImage = summonerIconUrl;

/** `base` is the host that scales images. */
// @unused
export function championPosterW400Image(
  slug: string,
  base: string,
  width?: Nullable<string | number>,
): string {
  // Written out without `lolImage`, which would put the CDN's host into the middle of the address.
  // Here `base` brings the host, and the scaling options come between it and this path.
  const poster = `/assets/lol/images/dd/champions/backgrounds/${slug.toLowerCase()}.jpg`;
  return `${base}${resized(`fit=cover,width=${width || 400}`)}${poster}`;
}

// @unused
export const summonerTierFlat = (tier: string) => lolImage(`summoner-tier/flat/${tier.toLowerCase()}.svg`);
// @unused
export const summonerTierImage = (rank: string) =>
  lolImage(`rank-icon/summoner-tier/${rank.toLowerCase()}.png`);
// @unused
export const summonerRankImageFrame = (rank: string) => lolImage(`rank-icon/frame/${rank}.png`);
/**
 * The name is used in the case it comes in, with no fallback for an unknown role;
 * `rolenameIconModern` has one.
 */
export const rolenameIcon = (rolename: string) => lolImage(`rolename-icon/${rolename}.svg`);
export const matchBadge = (badgeSlug: string) => lolImage(`match-badges/${badgeSlug}.svg`);
// @unused
export const vrxIcon = (vrxType: string, iconType = 'normal') =>
  lolImage(`vrx-icon/${iconType}/${vrxType}.svg`);
/**
 * The slash that `uiImage` needs is added here, so `name` comes without one: ward gives
 * `ui/icons/ward.svg`.
 */
export const lolIcon = (name: string) => uiImage(`/icons/${name}.svg`);
/**
 * A JPEG, so `lolIcon`, which appends `.svg`, cannot give its address.
 */
export const recallIcon = () => uiImage('/icons/recall.jpg');
export const itemCategory = (slug: string) => lolImage(`item-categories/${slug}.svg`);

/**
 * The role's part in the names of the icon files. UNKNOWN is left out on purpose of the lookup
 * below, which turns a miss into `any`.
 */
const ROLE_ICON_CODES = createDict({ ADC: 'bot', JUNGLE: 'jg', MID: 'mid', SUPPORT: 'sup', TOP: 'top' });

/**
 * `size` is text because it is a piece of the file name, not a measure: ADC, '16' and 'dark' give
 * `16-bot-dark`. A missing role with the defaults gives `24-any-bright`.
 */
export function rolenameIconModern(rolename: Nullable<Rolename>, size = '24', variant = 'bright'): string {
  return figmaIcon('lol-roles', `${size}-${ROLE_ICON_CODES[rolename ?? ''] ?? 'any'}-${variant}`);
}

// @unused
export function summonerRankImageFlat(rank: ChallengeTier): string {
  // MASTER_PLUS shares the icon of master. Lowering its name like the others would ask for another
  // file.
  return figmaIcon('rank', `${rank === ChallengeTier.MASTER_PLUS ? 'master' : rank.toLowerCase()}-rank`);
}
