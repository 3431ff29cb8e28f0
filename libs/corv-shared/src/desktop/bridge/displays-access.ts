import type { DisplayInfo, DisplaysData } from '../types/display';

/** The list is a snapshot: refresh it before deciding anything by it. The primary display is always current. */
export interface DisplaysAccess {
  getDisplays(): readonly DisplayInfo[];
  getDisplaysCount(): number;
  getPrimaryDisplay(): DisplayInfo;
  getData(): DisplaysData;
  /** Takes a new snapshot; keeps the old one when that fails. */
  updateData(): void;
}
