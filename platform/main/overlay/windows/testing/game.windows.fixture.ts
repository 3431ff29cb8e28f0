// A Win32 game: one painted window, which tells all the input that it gets as lines of JSON.
import { writeSync } from 'node:fs';
import { SWP_NOACTIVATE, SWP_NOSIZE } from '../../../system/native/native-constants';
import { createOwnWindow, MSG_SIZE, ownWindowCalls, pointOf } from '../../../system/native/own-windows';
import { declareIn, loadKoffi, win32 } from '../../../system/native/win32';
import { topLevelWindows } from '../../../system/native/window-search';
import { type GameInput, type GameOptions, LOOK_UP_KEY, RAISE_KEY, SCENE } from './stand-in-game.fixture';

const [WM_MOVE, WM_PAINT, WM_CLOSE, WM_ACTIVATEAPP] = [0x03, 0x0f, 0x10, 0x1c];
const [WM_KEYDOWN, WM_KEYUP] = [0x100, 0x101];
const [WM_LBUTTONDOWN, WM_LBUTTONDBLCLK, WM_RBUTTONDOWN, WM_MOUSEWHEEL] = [0x201, 0x203, 0x204, 0x20a];
const PRESSES = [WM_LBUTTONDOWN, WM_LBUTTONDBLCLK, WM_RBUTTONDOWN];
const [GWL_STYLE, WS_OVERLAPPEDWINDOW, WS_POPUP, WS_EX_APPWINDOW] = [-16, 0xcf0000, 0x80000000, 0x40000];
const [SWP_FRAMECHANGED_AND_SHOWN, SWP_NOMOVE_NOSIZE, SWP_NOZORDER, HWND_TOPMOST] = [0x60, 0x3, 0x4, -1];

const user32 = declareIn(loadKoffi().load('user32.dll'));
const gdi32 = declareIn(loadKoffi().load('gdi32.dll'));
const BeginPaint = user32('HANDLE BeginPaint(HANDLE, void *)');
const EndPaint = user32('int EndPaint(HANDLE, void *)');
const FillRect = user32('int FillRect(HANDLE, void *, HANDLE)');
const SetWindowTextW = user32('int SetWindowTextW(HANDLE, str16)');
const SetWindowLongW = user32('int SetWindowLongW(HANDLE, int, uint32_t)');
const SetForegroundWindow = user32('int SetForegroundWindow(HANDLE)');
const CreateSolidBrush = gdi32('HANDLE CreateSolidBrush(uint32_t)');
const calls = ownWindowCalls();

/**
 * Writes synchronously, because the message loop at the end never gives Node's event loop a turn
 * to finish a pending write.
 */
const tell = (input: GameInput) => writeSync(1, `${JSON.stringify(input)}\n`);
/**
 * A Win32 colour has red in its lowest byte: 20, 120, 40 becomes 0x287814.
 */
const stripes = SCENE.stripes.map(([red, green, blue]) =>
  CreateSolidBrush(red | (green << 8) | (blue << 16)),
);

function paint(window: number): void {
  // Room for a 64-bit PAINTSTRUCT. `BeginPaint` also marks the window as painted; without it
  // Windows would send WM_PAINT again and again.
  const painting = Buffer.alloc(72);
  const context = BeginPaint(window, painting);
  for (let stripe = 0; stripe < 40; stripe++) {
    // Left, top, right and bottom. Stripe 4 runs from 400 to 500 and takes colour 4 % 3 = 1, the
    // same as `sceneAt(450)`.
    const area = Int32Array.of(stripe * SCENE.stripeWidth, 0, (stripe + 1) * SCENE.stripeWidth, 4000);
    FillRect(context, area, stripes[stripe % stripes.length]);
  }
  EndPaint(window, painting);
}

/**
 * Wine (8.0) takes a late answer of the window manager for a move to the screen's corner. The picture stays where it
 * is, but whoever asks Windows for the game's place would lay the overlay there. No test moves a game to the corner.
 */
function undoFalseMove(window: number, lParam: number): void {
  // For WM_MOVE this is the new corner of the client area, on the screen.
  const to = pointOf(lParam);
  if (isFramed || to.x !== 0 || to.y !== 0) return;
  win32().SetWindowPos(window, 0, bounds.x, bounds.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

/**
 * The first visible window of the walk counts as the one on top, so a visible overlay before the
 * game makes the answer `covered`.
 */
const isOnTop = (window: number) =>
  [...topLevelWindows(win32())].find((other) => win32().IsWindowVisible(other)) === window;

function onMessage(window: number, message: number, wParam: number, lParam: number): number {
  // This stands apart from the chain below, so the raise key is also told as an ordinary
  // `key-down` with code 112.
  if (message === WM_KEYDOWN && wParam === RAISE_KEY.code)
    win32().SetWindowPos(window, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOMOVE_NOSIZE);
  if (message === WM_MOVE) undoFalseMove(window, lParam);
  if (message === WM_PAINT) paint(window);
  else if (message === WM_CLOSE) process.exit();
  else if (message === WM_ACTIVATEAPP) tell({ kind: wParam ? 'focus' : 'blur' });
  else if (message === WM_KEYDOWN && wParam === LOOK_UP_KEY.code)
    tell({ kind: isOnTop(window) ? 'on-top' : 'covered' });
  else if (message === WM_KEYDOWN) tell({ kind: 'key-down', keyCode: wParam });
  else if (message === WM_KEYUP) tell({ kind: 'key-up', keyCode: wParam });
  else if (PRESSES.includes(message)) tell({ kind: 'click', ...pointOf(lParam) });
  else if (message === WM_MOUSEWHEEL) tell({ kind: 'wheel' });
  else return calls.DefWindowProcW(window, message, wParam, lParam);
  // Zero says that the message has been dealt with. The look-up key gets here with its place told
  // instead of a `key-down`, though its release is still told as `key-up`.
  return 0;
}

/** A window of a class that has this name, as each engine has its own. */
function createWindowOf(className: string): number {
  // The fields must follow the native layout in order and size. `extra` covers two neighbouring
  // 32-bit counts with one 64-bit field.
  const WNDCLASSW = {
    style: 'uint32_t',
    procedure: 'void *',
    extra: 'int64_t',
    instance: 'HANDLE',
    icon: 'HANDLE',
    cursor: 'HANDLE',
    background: 'HANDLE',
    menu: 'void *',
    name: 'str16',
  };
  // The struct has to be known by name before the declaration below can mention it.
  loadKoffi().struct('WNDCLASSW', WNDCLASSW);
  const RegisterClassW = user32('uint16_t RegisterClassW(WNDCLASSW *)');
  const none = { style: 0, extra: 0, instance: 0, icon: 0, cursor: 0, background: 0, menu: null };
  // Registration returns 0 when it fails, for instance when the name is already taken in this
  // process.
  if (!RegisterClassW({ ...none, procedure: calls.toCallback(onMessage), name: className }))
    throw new Error(`no window class ${className}`);
  return calls.CreateWindowExW(WS_EX_APPWINDOW, className, '', WS_POPUP, 0, 0, 0, 0, 0, 0, 0, 0);
}

/**
 * These are read before the window exists, because `onMessage` uses `isFramed` and `bounds` and
 * Windows may call it as soon as the window is being created.
 */
const { title, bounds, isFramed, isBehind, className } = JSON.parse(process.argv[2]!) as GameOptions;
const { x, y, width, height } = bounds;
const window = className
  ? createWindowOf(className)
  : createOwnWindow(WS_EX_APPWINDOW, calls.toCallback(onMessage));
SetWindowTextW(window, title);
// A changed style shows only once the frame is worked out again, which the flags of the next call
// ask for. That call also gives the window its size and shows it.
if (isFramed) SetWindowLongW(window, GWL_STYLE, WS_OVERLAPPEDWINDOW);
win32().SetWindowPos(window, 0, x, y, width, height, SWP_FRAMECHANGED_AND_SHOWN | SWP_NOACTIVATE);
if (!isBehind) SetForegroundWindow(window);

const message = Buffer.alloc(MSG_SIZE);
// Closing the window ends the process from within `onMessage`, so the loop needs no quit message.
while (calls.GetMessageW(message, 0, 0, 0) > 0) calls.DispatchMessageW(message);
