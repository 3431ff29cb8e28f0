export interface VideoCaptureService {}
