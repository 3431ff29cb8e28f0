import type { MonitorHandle, MonitorInfo, NativeRect } from './native-calls.types';
import { win32 } from './win32';

const MONITORINFOEXW_SIZE = 104;
const DISPLAY_DEVICEW_SIZE = 840;

export function getMonitorInfoEx(monitor: MonitorHandle): MonitorInfo | null {
  const info = sizedStructure(MONITORINFOEXW_SIZE);
  if (!win32().GetMonitorInfoW(monitor, info)) return null;
  return {
    rcMonitor: rectAt(info, 4),
    rcWork: rectAt(info, 20),
    dwFlags: info.readUInt32LE(36),
    szDevice: textAt(info, 40, 104),
  };
}

export function listMonitors(): MonitorInfo[] {
  const monitors: MonitorHandle[] = [];
  // Any answer but 0 asks for the next.
  win32().EnumDisplayMonitors(0, null, (monitor) => monitors.push(monitor), 0);
  return monitors.flatMap((monitor) => getMonitorInfoEx(monitor) ?? []);
}

export function friendlyNameFromSzDevice(szDevice: string): string | null {
  const device = sizedStructure(DISPLAY_DEVICEW_SIZE);
  if (!win32().EnumDisplayDevicesW(szDevice, 0, device, 0)) return null;
  return textAt(device, 68, 324) || null;
}

/** Windows tells the versions of a structure apart by the size in its first field. */
function sizedStructure(size: number): Buffer {
  const structure = Buffer.alloc(size);
  structure.writeUInt32LE(size);
  return structure;
}

function rectAt(structure: Buffer, offset: number): NativeRect {
  return {
    left: structure.readInt32LE(offset),
    top: structure.readInt32LE(offset + 4),
    right: structure.readInt32LE(offset + 8),
    bottom: structure.readInt32LE(offset + 12),
  };
}

function textAt(structure: Buffer, start: number, end: number): string {
  const [text = ''] = structure.toString('utf16le', start, end).split('\0', 1);
  return text;
}
