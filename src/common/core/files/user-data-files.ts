// Files in the user-data folder that others know besides their owner, such as the logs archive.

export const APP_SETTINGS_FILE = 'app_settings';
export const GAME_EVENTS_DB_FILE = 'game-events.db';
export const SECURE_STORE_FILE = 'data';
export const HIGHLIGHTS_DB_FOLDER = 'highlightsDb';
export const HIGHLIGHTS_FOLDER = 'highlights';
