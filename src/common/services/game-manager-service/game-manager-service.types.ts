export interface GameManagerService {}
