import { LIGHT_THEME_ID } from '@corvantile/corv-shared/common/consts/theme';

export const DARK_WINDOW_BACKGROUND = '#12121F';
/** The web app's "light" theme is dark too, only less so. */
export const LIGHT_WINDOW_BACKGROUND = '#141134';
export const DEFAULT_WINDOW_BACKGROUND = DARK_WINDOW_BACKGROUND;

export function getWindowBackgroundByTheme(theme: string | undefined): string {
  return theme === LIGHT_THEME_ID ? LIGHT_WINDOW_BACKGROUND : DARK_WINDOW_BACKGROUND;
}
