export interface AppSettingsService {}
