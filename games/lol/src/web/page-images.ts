// The addresses of the pictures and videos that decorate our own pages.

import { DEPLOYMENT } from '@corvantile/corv-shared/common/consts/deployment';
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { cdnUrl, lolImage, resized, uiImage } from '../format/cdn';

// Challenges
export const vrxChallengesIcon = (value: string) => uiImage(`/vrx-challenges/${value}.png?v2`);
/**
 * Shares its folder with the icons above but is a JPEG, so an icon and a step of the same name
 * don't clash.
 */
export const challengePromoStepImage = (value: string) => uiImage(`/vrx-challenges/${value}.jpg`);
/**
 * Gives the same address as `challengePromoStepImage` for the same argument, so replacing that
 * picture changes both.
 */
export const formatChallengeBackgroundSquareImage = (imageSlug: string) =>
  uiImage(`/vrx-challenges/${imageSlug}.jpg`);
/**
 * The `_h` suffix tells this picture from the square one with the same slug.
 */
export const formatChallengeBackgroundHorizontalImage = (imageSlug: string) =>
  uiImage(`/vrx-challenges/${imageSlug}_h.jpg`);
/**
 * A function although the path is fixed: the address is built when asked for, not while the module
 * loads.
 */
export const challengeIntroVideo = () => cdnUrl('/assets/lol/video/challenges/challenges-intro.mp4');

// The name holds the extension
export const bannerBgImage = (name: string) => lolImage(`banners/${name}`);
/**
 * Lies in the folder for common images, not in one for LoL.
 */
export const pregameImage = (name: string) => cdnUrl(`/assets/common/images/pre-game/${name}`);
export const commonBgImage = (name: string) => cdnUrl(`/assets/common/images/bg/${name}`);
/**
 * `fileName` brings its own extension, `folderName` is one level below `page-background`.
 */
export const pageBackground = (folderName: string, fileName: string) =>
  lolImage(`page-background/${folderName}/${fileName}`);
export const ogImage = (name: string) => lolImage(`og-image/${name}`);
export const liveCompanionWidgetsImage = (name: string) => uiImage(`/live-companion-widgets/${name}`);
export const lolEmoteImage = (name: string) => uiImage(`/emotes/${name}`);
export const lcPostgameHighlightsMissingDataImage = (name: string) =>
  uiImage(`/lc-missing-highlights-data-modal/${name}`);
/**
 * Reads the same folder as `uiBackgroundImage`, which adds `.png` itself: `map.png` here equals
 * `map` there.
 */
export const lolBackgroundImage = (name: string) => uiImage(`/background/${name}`);
export const lolMatchupInsightsImage = (name: string) => lolImage(`matchup-insights/${name}`);

// The name holds no extension
export const settingsImage = (id: string) => lolImage(`settings/${id}.png`);
/**
 * A name that already has its extension would come out as `map.png.png`.
 */
export const uiBackgroundImage = (name: string) => uiImage(`/background/${name}.png`);
export const partnersLogo = (name: string) => uiImage(`/partners-logo/${name}.png`);
/**
 * Shares its folder with `lolMatchupInsightsImage`, but is fixed to SVG.
 */
export const lolMatchupInsightsIcon = (name: string) => lolImage(`matchup-insights/${name}.svg`);
export const perkBackground = (slug: string) => cdnUrl(`/assets/common/images/perk-bg/${slug}.jpg`);
/**
 * The size is part of the file name: `small` gives `no-video-combo-small.png`. A size without such
 * a file leads nowhere.
 */
export const comboVideoSmallPlaceholder = (size: string) => uiImage(`/background/no-video-combo-${size}.png`);
export const scoutingGroundsTeamIcon = (team: string) => cdnUrl(`/assets/lol/lcs/icon/team/${team}.svg`);
/**
 * The query is part of the address, so a cache that keys on the full address keeps this picture
 * apart from one without it.
 */
export const lcPostgameHighlightsTeaserStepImage = (value: string) =>
  uiImage(`/lc-postgame-highlights-teaser-modal/${value}.jpg?v2`);
/**
 * The still picture for `onBoardingVideo`: both take the same name and lie in the same folder, so
 * they have to be added together.
 */
export const onBoardingVideoPlaceholder = (name: string) =>
  cdnUrl(`/assets/lol/video/onboarding/${name}.png?v1`);
export const onBoardingVideo = (name: string) => cdnUrl(`/assets/lol/video/onboarding/${name}.mp4`);

// Single pictures
export const scoutingGroundsPlayerSiluette = () => cdnUrl('/assets/lol/lcs/bg/siluette.svg');
export const winRateChartPlaceholder = () => uiImage('/charts/win-rate-chart-placeholder.svg');
export const curiousCatIcon = () => uiImage('/game-items/curious-cat.png');
export const amumuCrying = () => uiImage('/game-items/items-list-empty-v2.png');
export const despairBlitzcrank = () => uiImage('/game-items/despair-blitzcrank.png');
export const gameStagesBackground = () => uiImage('/background/game-stages.png');
export const comboVideoPopupBackground = () => uiImage('/background/combo-video-placeholder.png?1');
/**
 * The spelling belongs to the path that is requested, so correcting it here alone would ask for
 * another file.
 */
export const bluredComboContent = () => uiImage('/background/blured-combo-content.svg');
/**
 * Unlike `bannerBgImage`, this banner lies under the common images.
 */
export const downloadBannerBg = () =>
  cdnUrl('/assets/common/images/banners/download-desktop-banner-bg-lg.jpg');
export const postgameVideoHighlightsBannerBg = () =>
  uiImage('/background/video-highlights-banner-background.png');
/**
 * Equals `bannerBgImage` with this file name.
 */
export const championCombosSmallBannerBg = () => lolImage('banners/combos-small-banner-bg.jpg');
export const championBuildsWidgetHeaderImage = () => lolImage('champion-builds/builds-widget-title-bg.png');

export function vimeoPlaceholder(videoId: string): string {
  // The resize options go before the path of the picture, not into a query after it.
  return cdnUrl(`${resized('height=400')}/assets/lol/images/vimeo-thumbnails/${videoId}.jpg`);
}

export function highlightPlaceholder(highlightUuid: string): string {
  // Has its own base address instead of `cdnUrl`. Nothing separates the base from the resize part,
  // so the slash between them has to come from one of the two.
  return `${DEPLOYMENT.HIGHLIGHT_THUMBNAILS_URL}${resized('fit=cover,width=480')}/${highlightUuid}.jpeg`;
}

/**
 * The keys are the section slugs. A dictionary from `createDict` has no inherited names, so a slug
 * such as `constructor` finds nothing.
 */
const COUNTER_TIPS_ICONS = createDict({
  'laning-against': 'lol-laning-phase',
  'strategy-vs': 'lol-strategy-vs',
  'power-spikes': 'lol-power-spikes',
});

/** The icon of a section of the counter tips. */
export function formatCounterTipsIconAndName(slug: string): string | null {
  // An unknown slug gives undefined here and null to the caller.
  const icon = COUNTER_TIPS_ICONS[slug];
  return icon ? figmaIcon('specific-icons', icon) : null;
}
