import { DEPLOYMENT } from '@corvantile/corv-shared/common/consts/deployment';

/** Pages learn the CDN's address only once they run, so it is read at each use. */
export function cdnUrl(path: string): string {
  return `${DEPLOYMENT.CDN_URL}${path}`;
}

export function lolImage(path: string): string {
  return cdnUrl(`/assets/lol/images/${path}`);
}

/** `path` begins with a slash. */
export function uiImage(path: string): string {
  return lolImage(`ui${path}`);
}

/** The start of a path that makes the serving host scale the image which the rest names. */
export function resized(options: string): string {
  return `/cdn-cgi/image/${options}`;
}
