export interface GameEventService {}
