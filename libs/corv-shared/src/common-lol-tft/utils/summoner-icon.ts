import { CDN_URL_NEW } from '../../common/consts/cdn';
import { DEPLOYMENT } from '../../common/consts/deployment';
import type { Nullable } from '../../common/types/lang';
import { isImageBroken } from '../../common/utils/dom';

export const DEFAULT_SUMMONER_ICON_ID = '29';

const CDN_ICON = /\/assets\/lol\/images\/dd\/summoner-icons\/(\d+)\.png/;
const MIRROR_ICON = /\/profile-icons\/(\d+)\.jpg/;
const MIRROR_FOLDER = `${DEPLOYMENT.GAME_DATA_MIRROR_URL}/latest/plugins/rcp-be-lol-game-data/global/default/v1/profile-icons`;

export function summonerIconUrl(id: string | number): string {
  return `${CDN_URL_NEW}/assets/lol/images/dd/summoner-icons/${id}.png?1`;
}

/**
 * The next address to try, or null at the end. New icons reach the mirror before our CDN, so the chain is:
 * the icon on the CDN, on the mirror, then the default icon on both.
 */
export function getSummonerIconFallbackUrl(failedUrl: string): string | null {
  const cdnId = CDN_ICON.exec(failedUrl)?.[1];
  if (cdnId) return `${MIRROR_FOLDER}/${cdnId}.jpg`;

  const failed = URL.parse(failedUrl);
  if (!failed || failed.host !== URL.parse(MIRROR_FOLDER)?.host) return null;
  const mirrorId = MIRROR_ICON.exec(failed.pathname)?.[1];
  return mirrorId && mirrorId !== DEFAULT_SUMMONER_ICON_ID ? summonerIconUrl(DEFAULT_SUMMONER_ICON_ID) : null;
}

/**
 * Moves the image along that chain whenever it fails to load. Its other listeners hear only of the last failure,
 * so that a view doesn't give the image up too early. Answers the function that ends this.
 */
export function attachSummonerIconFallback(image: Nullable<HTMLImageElement>): (() => void) | undefined {
  if (!image) return undefined;
  const tryNext = (failure?: Event) => {
    const next = getSummonerIconFallbackUrl(image.src);
    if (!next) return;
    failure?.stopImmediatePropagation();
    image.src = next;
  };
  image.addEventListener('error', tryNext, { capture: true });
  if (isImageBroken(image)) tryNext();
  return () => image.removeEventListener('error', tryNext, { capture: true });
}
