export interface WindowsManagerService {}
