import type { Point, Rect } from '@corvantile/framework/geometry';

export interface TrayReport {
  tooltip: string;
  menu: ({ label: string; enabled: boolean } | 'separator')[];
}

export interface NotificationReport {
  body: string;
  silent: boolean;
}

/** The user at the desktop, as the stand-ins and the stories play them over the control line. */
export interface PlayedCommands {
  /** Null while there is none. */
  'tray.read'(): TrayReport | null;
  'tray.click'(): void;
  'tray.choose'(label: string): void;
  'notifications.list'(): NotificationReport[];
  /** The newest one with this text. */
  'notifications.click'(body: string): void;
  'shortcuts.list'(): string[];
  'shortcuts.press'(accelerator: string): void;
  'desktop.openedUrls'(): string[];
  'desktop.shownFiles'(): string[];
  'desktop.setIdleSeconds'(seconds: number): void;
  /** What the next folder dialogs answer; none is a cancel. */
  'desktop.setChosenFolders'(folders: string[]): void;
  'clipboard.read'(): string;
  'clipboard.write'(text: string): void;
  'user.dragWindow'(pageId: number, bounds: Partial<Rect>): void;
  'user.closeWindow'(pageId: number): void;
  'user.moveCursor'(point: Point): void;
  /** Only without a screen. The size is in physical pixels; gives the display's id. */
  'displays.plugIn'(display: Rect & { scaleFactor?: number }): number;
  'displays.unplug'(id: number): void;
}

/** What the app tells the stand-ins as it happens. */
export interface PlayedNotices {
  'desktop.opened': string;
  'desktop.notified': NotificationReport;
  'tray.changed': TrayReport | null;
}
