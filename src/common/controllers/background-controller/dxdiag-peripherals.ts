/** Makers by USB vendor id. */
const USB_VENDORS: Record<string, string> = {
  '046D': 'Logitech',
  '1532': 'Razer',
  '045E': 'Microsoft',
  '1038': 'SteelSeries',
  '1B1C': 'Corsair',
  '0951': 'HyperX',
  '03F0': 'HP',
  '0B05': 'ASUS',
  '258A': 'Glorious',
  '31E3': 'Wooting',
  '2516': 'Cooler Master',
  '1E7D': 'ROCCAT',
  '264A': 'Thermaltake',
  '046A': 'Cherry',
  '09DA': 'A4Tech',
  '05AC': 'Apple',
  '413C': 'Dell',
  '17EF': 'Lenovo',
  '3434': 'Keychron',
  '04D9': 'Ducky',
};

/** Makers by the three letters with which a monitor's id begins. */
const MONITOR_VENDORS: Record<string, string> = {
  SAM: 'Samsung',
  GSM: 'LG',
  DEL: 'Dell',
  AOC: 'AOC',
  ACR: 'Acer',
  AUS: 'ASUS',
  BNQ: 'BenQ',
  MSI: 'MSI',
  HPN: 'HP',
  HWP: 'HP',
  LEN: 'Lenovo',
  PHL: 'Philips',
  VSC: 'ViewSonic',
  SNY: 'Sony',
  APP: 'Apple',
  XMI: 'Xiaomi',
  GBT: 'Gigabyte',
};

/** A device's vendor id stands within so many characters before the line that tells its kind. */
const VENDOR_LOOKBEHIND_WINDOW = 400;

// Each pattern fits the report's text form ("Monitor Id: X") and its XML form ("<MonitorId>X<").
const MOUSE_MARKER = /HID_DEVICE_SYSTEM_MOUSE/gi;
const KEYBOARD_MARKER = /HID_DEVICE_SYSTEM_KEYBOARD/gi;
const VENDOR_ID = /Vendor[^\r\n<]{0,20}?(0x[0-9A-Fa-f]{4}|\d{1,5})\b/g;
const MONITOR_MODEL = /Monitor\s*Model[>:\s]+([^\r\n<]+)/gi;
const MONITOR_CODE = /Monitor\s*Id[>:\s]+([a-z0-9]{3})/gi;
const NO_MODEL = /^(?:n\/a|unknown|)$/i;

/** Each list is free of duplicates and in the order of the report. */
export interface Peripherals {
  mouseManufacturers: string[];
  keyboardManufacturers: string[];
  monitorManufacturers: string[];
  monitorModels: string[];
}

export function decodeDxDiagReport(bytes: Buffer): string {
  return bytes.toString(bytes[0] === 0xff && bytes[1] === 0xfe ? 'utf16le' : 'latin1');
}

export function parseDxDiagPeripherals(content: string): Peripherals {
  const codes = captures(content, MONITOR_CODE).map((code) => code.toUpperCase());
  const models = captures(content, MONITOR_MODEL).map((model) => model.trim());
  return {
    mouseManufacturers: deviceMakers(content, MOUSE_MARKER),
    keyboardManufacturers: deviceMakers(content, KEYBOARD_MARKER),
    monitorManufacturers: [...new Set(codes.map((code) => MONITOR_VENDORS[code] ?? code))],
    monitorModels: [...new Set(models.filter((model) => !NO_MODEL.test(model)))],
  };
}

function deviceMakers(content: string, marker: RegExp): string[] {
  const makers = new Set<string>();
  for (const { index } of content.matchAll(marker)) {
    const nearest = captures(
      content.slice(Math.max(0, index - VENDOR_LOOKBEHIND_WINDOW), index),
      VENDOR_ID,
    ).at(-1);
    if (!nearest) continue;
    const id = Number(nearest).toString(16).toUpperCase().padStart(4, '0');
    makers.add(USB_VENDORS[id] ?? `0x${id}`);
  }
  return [...makers];
}

function captures(text: string, pattern: RegExp): string[] {
  return Array.from(text.matchAll(pattern), ([, captured = '']) => captured);
}
