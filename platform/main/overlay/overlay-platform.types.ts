export interface OverlayPlatform {}
