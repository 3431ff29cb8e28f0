// A program that Windows starts for a link. It writes down the link, and whether its windows are to be hidden.
import { writeFileSync } from 'node:fs';
import { loadKoffi } from '../../../system/native/win32';

/** STARTUPINFOW of a 64-bit process. */
const INFO = { size: 104, flags: 60, showWindow: 64 };
const STARTF_USESHOWWINDOW = 1;
const SW_HIDE = 0;

const info = Buffer.alloc(INFO.size);
loadKoffi().load('Kernel32.dll').func('void __stdcall GetStartupInfoW(void *)')(info);
const isSet = (info.readUInt32LE(INFO.flags) & STARTF_USESHOWWINDOW) !== 0;
const [report = '', link] = process.argv.slice(2);
writeFileSync(
  report,
  JSON.stringify({ link, isHidden: isSet && info.readUInt16LE(INFO.showWindow) === SW_HIDE }),
);
