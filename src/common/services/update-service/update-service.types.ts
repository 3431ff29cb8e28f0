export interface UpdateService {}
