export interface OverlayManagerService {}
