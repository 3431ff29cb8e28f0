import type { I18nAccess } from '@corvantile/corv-shared/desktop/bridge/i18n-access';

/** The games' bridges hand the whole service to their pages. */
export type I18nService = I18nAccess;
