export interface LogsService {}
