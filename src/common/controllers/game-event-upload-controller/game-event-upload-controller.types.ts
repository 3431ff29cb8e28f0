export interface GameEventUploadController {}
