/*
 * Reads the theme cookie at once and again whenever it changes, passing on the colour of the
 * latest read only; disposing the result ends the listening.
 */
import { THEME_STORAGE_KEY } from '@corvantile/corv-shared/common/consts/theme';
import { Generation } from '@corvantile/framework/async/generation';
import type { Cookies } from '@corvantile/platform/runtime/web.types';
import { getWindowBackgroundByTheme } from '../../utils/theme';
import { logger } from './windows-log';

/** Tells the background colour of the web app's theme, now and after every change. */
export function watchThemeCookie(
  cookies: Cookies,
  appOrigin: string,
  onColor: (color: string) => void,
): Disposable {
  const reads = new Generation();
  const read = async () => {
    // Reads can overlap. If the first answers after the second has begun, its isLatest() is false
    // and the older colour is dropped.
    const isLatest = reads.next();
    try {
      const [cookie] = await cookies.get({ url: appOrigin, name: THEME_STORAGE_KEY });
      if (isLatest()) onColor(getWindowBackgroundByTheme(cookie?.value));
    } catch (error) {
      logger.error('Failed to read theme cookie', error);
    }
  };
  void read();
  return cookies.on('changed', (name) => name === THEME_STORAGE_KEY && read());
}
