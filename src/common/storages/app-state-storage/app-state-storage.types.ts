export interface AppStateStorage {}
