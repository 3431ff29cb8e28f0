export interface StoreService {}
