export interface GqlApiService {}
