export interface MixpanelService {}
