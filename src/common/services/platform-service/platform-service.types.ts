export interface PlatformService {}
