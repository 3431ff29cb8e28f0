import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { systemIcon } from './addresses';

/**
 * Icons are tinted as masks, and those a browser loads only from a server that allows it. Without that every icon
 * is missing, and nothing else says why.
 */
export async function reportRefusedIcons(): Promise<void> {
  const icon = systemIcon('16-close');
  if ((await canLoad(icon, 'cors')) || !(await canLoad(icon, 'no-cors'))) return;
  Logger.error('no icon can be drawn: the CDN sends no access-control-allow-origin with', icon);
}

const canLoad = (address: string, mode: RequestMode) =>
  fetch(address, { mode }).then(
    () => true,
    () => false,
  );
