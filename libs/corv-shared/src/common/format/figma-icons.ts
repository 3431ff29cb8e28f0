import { CDN_URL_NEW } from '../consts/cdn';

/** The address of an icon on the CDN. A new `noise` gets a redrawn icon past the caches. */
export function figmaIcon(set: string, icon: string, noise?: string): string {
  return `${CDN_URL_NEW}/assets/common/icons/${set}/${icon}.svg${noise ? `?${noise}` : ''}`;
}
