/**
 * Holds plain constants that serve as defaults for desktop settings.
 */
export const DEFAULT_OPEN_AT_LOGIN = true;
export const DEFAULT_TOGGLE_MAIN_WINDOW_SHORTCUT = 'Alt+X';
// @unused
export const DEFAULT_GAME_FOLDER_PATH = '';
