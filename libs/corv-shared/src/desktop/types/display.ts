import type { Rect } from '@corvantile/framework/geometry';

/** One display, in device-independent pixels. Pages read these members by name. */
export interface DisplayInfo extends Rect {
  handle: number;
  name: string;
  /** The handle as decimal text. */
  id: string;
  isPrimary: boolean;
  /** Physical pixels per device-independent pixel. */
  scale: number;
  /** The display without the taskbar. */
  workArea: Rect;
}

export interface DisplaysData {
  displays: readonly DisplayInfo[];
  displaysCount: number;
  primaryDisplay: DisplayInfo;
}

export interface WindowDisplayChangedEvent {
  windowToken: string;
  display: DisplayInfo;
  displays: readonly DisplayInfo[];
}
