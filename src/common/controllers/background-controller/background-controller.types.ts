export interface BackgroundController {}
