import { trayCalls } from './tray-calls';

const [NIM_ADD, NIM_MODIFY, NIM_DELETE, NIM_SETVERSION] = [0, 1, 2, 4];
const [NIF_MESSAGE, NIF_ICON, NIF_TIP, NIF_SHOWTIP] = [0x01, 0x02, 0x04, 0x80];
/** From this version on the taskbar reports the keyboard too, and says where the menu belongs. */
const NOTIFYICON_VERSION_4 = 4;
const IMAGE_ICON = 1;
const LR_LOADFROMFILE = 0x10;
const SM_CXSMICON = 49;
const IDI_APPLICATION = 32512;

/** NOTIFYICONDATAW of a 64-bit process. */
const DATA = { size: 976, window: 8, flags: 20, message: 24, icon: 32, tooltip: 40, version: 816 };
const TOOLTIP_LIMIT = 127;

export interface IconOptions {
  /** The path of an .ico file. */
  icon: string;
  tooltip: string;
}

/** The entry in the taskbar's notification area, which reports to a window with the given message. */
export class NotifyIcon {
  readonly #data = Buffer.alloc(DATA.size);

  constructor(window: number, message: number, { icon, tooltip }: IconOptions) {
    const data = this.#data;
    data.writeUInt32LE(DATA.size);
    data.writeBigInt64LE(BigInt(window), DATA.window);
    data.writeUInt32LE(NIF_MESSAGE | NIF_ICON | NIF_TIP | NIF_SHOWTIP, DATA.flags);
    data.writeUInt32LE(message, DATA.message);
    data.writeBigInt64LE(BigInt(loadIcon(icon)), DATA.icon);
    data.write(tooltip.slice(0, TOOLTIP_LIMIT), DATA.tooltip, 'utf16le');
    data.writeUInt32LE(NOTIFYICON_VERSION_4, DATA.version);
  }

  /** False when the taskbar is absent or too busy. Adding fails also where the icon is there already. */
  show(): boolean {
    return (this.#send(NIM_ADD) || this.#send(NIM_MODIFY)) && this.#send(NIM_SETVERSION);
  }

  remove(): void {
    this.#send(NIM_DELETE);
  }

  #send(command: number): boolean {
    return trayCalls().Shell_NotifyIconW(command, this.#data) !== 0;
  }
}

/** Without the file the system's icon has to do: the menu is the only way to exit. */
function loadIcon(file: string): number {
  const { GetSystemMetrics, LoadImageW, LoadIconW } = trayCalls();
  const size = GetSystemMetrics(SM_CXSMICON);
  return LoadImageW(0, file, IMAGE_ICON, size, size, LR_LOADFROMFILE) || LoadIconW(0, IDI_APPLICATION);
}
