/** In the local store: set when the ad-consent settings are saved, cleared at sign-out. */
export const CMP_SETTINGS_ACCEPTED_STORE_KEY = 'CMP_SETTINGS_ACCEPTED';
