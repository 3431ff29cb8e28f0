/** The name of the web app's theme cookie. */
export const THEME_STORAGE_KEY = 'corv-theme';

export const DARK_THEME_ID = 'dark';
export const LIGHT_THEME_ID = 'light';
// @unused
export const DEFAULT_THEME_ID = DARK_THEME_ID;
