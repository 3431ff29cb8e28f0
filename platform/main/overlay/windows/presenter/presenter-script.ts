// The presenter's process; `WindowsPresenter` starts it. One thread decodes and draws. Another owns the windows and
// sleeps in Windows' message wait, so that no key or click ever waits for a frame.
import { isMainThread, parentPort, Worker } from 'node:worker_threads';
import { SystemClock } from '../../../clock/system-clock';
import { type Handle, win32 } from '../../../system/native/win32';
import { orderReader } from './order-stream';
import { Painter } from './painter';
import { pointerSieve } from './pointer-sieve';
import {
  type PresenterNotice,
  type PresenterOrder,
  type WindowNotice,
  type WindowOrder,
  WM_ORDER,
} from './presenter-protocol';
import { WindowThread } from './window-thread';

/** An orderly exit would wait for the sleeping thread for ever. Windows takes windows and hotkeys away itself. */
const end = () => process.kill(process.pid, 'SIGKILL');

function tell(notice: PresenterNotice, then?: () => void): void {
  process.stdout.write(`${JSON.stringify(notice)}\n`, then);
}

function serveApp(): void {
  process.on('uncaughtException', (error) => tell({ kind: 'failed', reason: String(error) }, end));
  const clock = new SystemClock();
  const painter = new Painter(clock, (window, isBlank) => orderWindows({ kind: 'blank', window, isBlank }));
  const tellPointer = pointerSieve(
    clock,
    (point) => painter.isDrawnAt(point),
    (report) => tell({ kind: 'pointer', report }),
  );
  const windowThread = new Worker(new URL(import.meta.url));
  let inbox: Handle = 0;

  function orderWindows(order: WindowOrder): void {
    windowThread.postMessage(order);
    win32().PostMessageW(inbox, WM_ORDER, 0, 0);
  }

  function obey(order: PresenterOrder): void {
    if (order.kind === 'draw') {
      const { surfaceId, png } = order;
      return void painter.draw(surfaceId, png).then(() => tell({ kind: 'drawn', surfaceId }));
    }
    if (order.kind === 'arrange') painter.keep(order.surfaces);
    if (order.kind === 'ping') painter.catchUp();
    orderWindows(order);
  }

  windowThread.on('message', (notice: WindowNotice) => {
    if (notice.kind === 'opened') painter.attach(notice.surfaceId, notice.window);
    else if (notice.kind === 'pointer') tellPointer(notice.report);
    else if (notice.kind !== 'started') tell(notice);
    else {
      inbox = notice.inbox;
      process.stdin.on('data', orderReader(obey)).on('end', end);
    }
  });
}

if (isMainThread) serveApp();
else new WindowThread(parentPort!).run();
