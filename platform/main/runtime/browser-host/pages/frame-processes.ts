/*
 * Runs a very short trace and reads from its opening event which process shows each frame. Events
 * come in batches that fill the map, which is returned once the browser reports the trace
 * complete. The queue belongs to the module, so calls wait for each other whichever session they
 * use.
 */
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

const TRACE_LIMIT_MS = 8000;

interface TraceEvent {
  name?: string;
  args?: { data?: { frames?: { frame: string; processId: number }[] } };
}

/** A browser runs one trace at a time. */
const traces = new SerialQueue();

/** From frame id to process id. The protocol tells them only in the first event of a trace. */
export function traceFrameProcesses(session: Session): Promise<Map<string, number>> {
  return traces.add(async () => {
    const processes = new Map<string, number>();
    const { promise: completed, resolve } = Promise.withResolvers<unknown>();
    using listeners = new DisposableStack();
    listeners.use(session.on('Tracing.tracingComplete', resolve));
    // A closed session reports no completion, so its end must release the wait too.
    listeners.use(session.onClose(() => resolve(undefined)));
    listeners.use(
      session.on('Tracing.dataCollected', ({ value }) => {
        // A batch without the opening event leaves the map as it is.
        const start = (value as TraceEvent[]).find(({ name }) => name === 'TracingStartedInBrowser');
        for (const { frame, processId } of start?.args?.data?.frames ?? []) processes.set(frame, processId);
      }),
    );
    await withTimeLimit(realTime, TRACE_LIMIT_MS, async () => {
      await session.send('Tracing.start', {
        traceConfig: {
          includedCategories: ['disabled-by-default-devtools.timeline'],
          excludedCategories: ['*'],
          traceBufferSizeInKb: 1024,
        },
      });
      await session.send('Tracing.end');
      // `Tracing.end` is answered before the data has arrived, so its reply alone is not enough.
      await completed;
    });
    return processes;
  });
}
