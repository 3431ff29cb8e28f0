/** In the local store: set when the ad-consent settings are saved, cleared at sign-out. */
export const CMP_SETTINGS_ACCEPTED_STORE_KEY = 'CMP_SETTINGS_ACCEPTED';
/** In the local store; absent at the first launch. */
export const APPLICATION_INITIALIZED = 'APPLICATION_INITIALIZED';
/** In the local store: the limit in megabytes that the player has set for his clips; null while he has set none. */
export const CLIPS_LIMIT = 'lol-highlights-storage-limit';
