export interface DesktopBridgeService {}
