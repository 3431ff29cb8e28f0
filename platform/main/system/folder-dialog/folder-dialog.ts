import { guid, methodOf, succeed } from '../native/com-objects';
import { createOwnWindow, ownWindowCalls, WS_EX_TOOLWINDOW, WS_EX_TOPMOST } from '../native/own-windows';
import { declareIn, loadKoffi, win32 } from '../native/win32';

const FILE_OPEN_DIALOG = 'dc1c5a9c-e88a-4dde-a5a1-60f82a20aef7';
const I_FILE_OPEN_DIALOG = 'd57c7288-d4ad-4768-be02-9d969532d960';
const I_SHELL_ITEM = '43826d1e-e718-42ee-bc55-a1e261c37bfe';
/** Places in the objects' tables of functions. */
const DIALOG = { show: 3, setOptions: 9, setFolder: 12, getResult: 20 };
const ITEM = { getDisplayName: 5 };

const CLSCTX_INPROC_SERVER = 1;
const [FOS_PICKFOLDERS, FOS_FORCEFILESYSTEM] = [0x20, 0x40];
const SIGDN_FILESYSPATH = 0x80058000;
const CANCELLED = 0x800704c7;

/** Returns when the user has closed the dialog, without a folder when they cancelled. */
export function showFolderDialog(initialPath: string): string | undefined {
  const { OleInitialize, CoCreateInstance, SHCreateItemFromParsingName } = openLibraries();
  OleInitialize(null);
  const dialog = output((to) =>
    CoCreateInstance(guid(FILE_OPEN_DIALOG), null, CLSCTX_INPROC_SERVER, guid(I_FILE_OPEN_DIALOG), to),
  );
  succeed(callMethod(dialog, DIALOG.setOptions, FOS_PICKFOLDERS | FOS_FORCEFILESYSTEM));
  const initial = Buffer.alloc(8);
  // A folder that has gone leaves the choice to Windows.
  if (SHCreateItemFromParsingName(initialPath, null, guid(I_SHELL_ITEM), initial) === 0) {
    callMethod(dialog, DIALOG.setFolder, initial.readBigUInt64LE());
  }
  const result = callMethod(dialog, DIALOG.show, createOwner());
  if (result === CANCELLED) return undefined;
  succeed(result);
  const item = output((to) => callMethod(dialog, DIALOG.getResult, loadKoffi().address(to)));
  const path = output((to) =>
    callMethod(item, ITEM.getDisplayName, SIGDN_FILESYSPATH, loadKoffi().address(to)),
  );
  return loadKoffi().decode.string16(path);
}

/** Our own windows are the browser's, and without an owner the dialog could open behind them. */
function createOwner(): number {
  const { toCallback, DefWindowProcW } = ownWindowCalls();
  return createOwnWindow(WS_EX_TOPMOST | WS_EX_TOOLWINDOW, toCallback(DefWindowProcW));
}

/** The address that a call leaves where it is told to. */
function output(call: (to: Buffer) => number): bigint {
  const to = Buffer.alloc(8);
  succeed(call(to));
  return to.readBigUInt64LE();
}

function callMethod(object: bigint, place: number, ...args: (number | bigint)[]): number {
  const [first = 0, second = 0] = args;
  return loadKoffi().call(methodOf(object, place), 'ComMethod', object, first, second) as number;
}

function openLibraries() {
  win32();
  const koffi = loadKoffi();
  koffi.proto('uint32_t __stdcall ComMethod(uintptr_t, uintptr_t, uintptr_t)');
  const ole32 = declareIn(koffi.load('ole32.dll'));
  const shell32 = declareIn(koffi.load('Shell32.dll'));
  return {
    OleInitialize: ole32<[null], number>('uint32_t OleInitialize(void *)'),
    CoCreateInstance: ole32<[Buffer, null, number, Buffer, Buffer], number>(
      'uint32_t CoCreateInstance(void *, void *, uint32_t, void *, void *)',
    ),
    SHCreateItemFromParsingName: shell32<[string, null, Buffer, Buffer], number>(
      'uint32_t SHCreateItemFromParsingName(str16, void *, void *, void *)',
    ),
  };
}
