export interface System {}
