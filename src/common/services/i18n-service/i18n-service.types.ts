export interface I18nService {}
