import { promisify } from 'node:util';
import type { KoffiFunc } from 'koffi';
import { guid, methodOf, succeed } from './com-objects';
import type { TaskbarIdentity, WindowHandle } from './native-calls.types';
import { declareIn, type Handle, loadKoffi } from './win32';

export const I_PROPERTY_STORE = guid('886d8eeb-8cf2-4446-8d02-cdba1dbdcf99');
/** Places in a store's table of functions. */
const STORE = { release: 2, setValue: 6 };
const APP_USER_MODEL = guid('9f4c2855-9f79-4b39-a8d0-e1d42de1d5f3');
const PROPERTY = { command: 2, icon: 3, name: 4, appId: 5 };
const VT_LPWSTR = 31;

type Output = [number | bigint];
type StoreMethod = KoffiFunc<(store: bigint, key: object | null, value: object | null) => number>;

/** Off the event loop, since the window's process may hang. The browser removes all this with the window. */
export async function setTaskbarIdentity(window: WindowHandle, identity: TaskbarIdentity): Promise<void> {
  const getStore = promisify(calls().SHGetPropertyStoreForWindow.async);
  const output: Output = [0];
  succeed(await getStore(window, I_PROPERTY_STORE, output));
  const store = BigInt(output[0]);
  await fillStore(store, identity).finally(() => callStore(store, STORE.release));
}

export async function fillStore(
  store: bigint,
  { appId, name, command, icon }: TaskbarIdentity,
): Promise<void> {
  const set = async (pid: number, pwszVal: string) => {
    const value = { vt: VT_LPWSTR, pwszVal, unused: 0 };
    succeed(await callStore(store, STORE.setValue, { fmtid: APP_USER_MODEL, pid }, value));
  };
  await set(PROPERTY.command, command);
  await set(PROPERTY.name, name);
  if (icon) await set(PROPERTY.icon, `${icon},0`);
  // The taskbar looks at the others when it hears of this one.
  await set(PROPERTY.appId, appId);
}

function callStore(
  store: bigint,
  place: number,
  key: object | null = null,
  value: object | null = null,
): Promise<number> {
  const method = loadKoffi().decode(methodOf(store, place), 'StoreMethod') as StoreMethod;
  return promisify(method.async)(store, key, value);
}

let opened: ReturnType<typeof openLibraries> | undefined;
const calls = () => (opened ??= openLibraries());

function openLibraries() {
  const koffi = loadKoffi();
  koffi.struct('PROPERTYKEY', { fmtid: koffi.array('uint8_t', 16), pid: 'uint32_t' });
  koffi.struct('PROPVARIANT', { vt: 'uint16_t', pwszVal: 'str16', unused: 'uintptr_t' });
  koffi.proto('uint32_t __stdcall StoreMethod(uintptr_t, PROPERTYKEY *, PROPVARIANT *)');
  const ole32 = declareIn(koffi.load('ole32.dll'));
  const shell32 = declareIn(koffi.load('Shell32.dll'));
  // Each of the calls may run on another thread, and this serves them all.
  ole32<[Output], number>('uint32_t CoIncrementMTAUsage(_Out_ uintptr_t *)')([0]);
  return {
    SHGetPropertyStoreForWindow: shell32<[Handle, Buffer, Output], number>(
      'uint32_t SHGetPropertyStoreForWindow(HANDLE, void *, _Out_ uintptr_t *)',
    ),
  };
}
