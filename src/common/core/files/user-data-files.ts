// Files in the user-data folder that others know besides their owner, such as the logs archive.

export const APP_SETTINGS_FILE = 'app_settings';
export const GAME_EVENTS_DB_FILE = 'game-events.db';
