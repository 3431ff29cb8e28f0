import { expect, test } from 'vitest';
import { decodeDxDiagReport, parseDxDiagPeripherals } from './dxdiag-peripherals';

const XML_REPORT = `<DxDiag>
  <MonitorModel>DELL U2415</MonitorModel>
  <MonitorId>DELA0BA</MonitorId>
  <MonitorModel>DELL U2415</MonitorModel><MonitorId>gsm5B09</MonitorId>
  <MonitorModel>UnKnown</MonitorModel><MonitorId>XYZ1</MonitorId>
  <MonitorModel>N/A</MonitorModel><MonitorId>AB</MonitorId>
  <MonitorModel></MonitorModel>
  <VendorID>5426</VendorID><MatchingDeviceID>HID_DEVICE_SYSTEM_KEYBOARD</MatchingDeviceID>
  <VendorID>1133</VendorID><MatchingDeviceID>HID_DEVICE_SYSTEM_MOUSE</MatchingDeviceID>
  <VendorID>1133</VendorID><MatchingDeviceID>hid_device_system_keyboard</MatchingDeviceID>
  <VendorID>1133</VendorID><MatchingDeviceID>HID_DEVICE_SYSTEM_MOUSE</MatchingDeviceID>
</DxDiag>`;

test.each([
  ['one byte a character', Buffer.from(XML_REPORT, 'latin1')],
  ['UTF-16', Buffer.from(`\ufeff${XML_REPORT}`, 'utf16le')],
])('reads an XML report in %s', (_encoding, bytes) => {
  expect(parseDxDiagPeripherals(decodeDxDiagReport(bytes))).toEqual({
    mouseManufacturers: ['Logitech'],
    keyboardManufacturers: ['Razer', 'Logitech'],
    monitorManufacturers: ['Dell', 'LG', 'XYZ'],
    monitorModels: ['DELL U2415'],
  });
});

test.each([
  ['the text form', 'Vendor/Product ID: 0x046D, 0xC08B\n', ['Logitech']],
  ['an id in lower case', 'Vendor/Product ID: 0x1b1c, 0x0001\n', ['Corsair']],
  ['an unknown id', 'Vendor/Product ID: 0x1234, 0x0001\n', ['0x1234']],
  ['a decimal id beyond four hexadecimal digits', 'Vendor ID: 70000\n', ['0x11170']],
  ['an id too far away', `Vendor ID: 1133${' '.repeat(400)}`, []],
])('finds the maker of a mouse from %s', (_case, before, makers) => {
  expect(
    parseDxDiagPeripherals(`${before}Matching Device ID: HID_DEVICE_SYSTEM_MOUSE`).mouseManufacturers,
  ).toEqual(makers);
});
