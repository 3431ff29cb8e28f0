export interface IterableService {}
