export interface GameController {}
