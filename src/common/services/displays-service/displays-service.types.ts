export interface DisplaysService {}
