// The presenter's process; `WindowsPresenter` starts it. One thread decodes and draws. Another owns the windows and
// sleeps in Windows' message wait, so that no key or click ever waits for a frame.
import { isMainThread, parentPort, Worker } from 'node:worker_threads';
import { SystemClock } from '../../../clock/system-clock';
import { win32 } from '../../../system/native/win32';
import { orderReader } from './order-stream';
import { Painter } from './painter';
import { pointerSieve } from './pointer-sieve';
import { type PresenterNotice, type PresenterOrder, type WindowNotice, WM_ORDER } from './presenter-protocol';
import { WindowThread } from './window-thread';

/** An orderly exit would wait for the sleeping thread for ever. Windows takes windows and hotkeys away itself. */
const end = () => process.kill(process.pid, 'SIGKILL');

function tell(notice: PresenterNotice, then?: () => void): void {
  process.stdout.write(`${JSON.stringify(notice)}\n`, then);
}

function serveApp(): void {
  process.on('uncaughtException', (error) => tell({ kind: 'failed', reason: String(error) }, end));
  const painter = new Painter();
  const tellPointer = pointerSieve(
    new SystemClock(),
    (point) => painter.isDrawnAt(point),
    (report) => tell({ kind: 'pointer', report }),
  );
  const windowThread = new Worker(new URL(import.meta.url));

  function obey(order: PresenterOrder, inbox: number): void {
    if (order.kind === 'draw') {
      painter.draw(order.surfaceId, order.png);
      return tell({ kind: 'drawn', surfaceId: order.surfaceId });
    }
    if (order.kind === 'arrange') painter.keep(order.surfaces);
    if (order.kind === 'ping') painter.catchUp();
    windowThread.postMessage(order);
    win32().PostMessageW(inbox, WM_ORDER, 0, 0);
  }

  windowThread.on('message', (notice: WindowNotice) => {
    if (notice.kind === 'opened') painter.attach(notice.surfaceId, notice.window);
    else if (notice.kind === 'pointer') tellPointer(notice.report);
    else if (notice.kind !== 'started') tell(notice);
    else
      process.stdin
        .on(
          'data',
          orderReader((order) => obey(order, notice.inbox)),
        )
        .on('end', end);
  });
}

if (isMainThread) serveApp();
else new WindowThread(parentPort!).run();
