/**
 * Runs code that calls the app's listeners. Their failure goes to the process's handler of uncaught
 * exceptions, while the host finishes what it was doing.
 */
export function isolated(run: () => unknown): void {
  try {
    run();
  } catch (error) {
    queueMicrotask(() => {
      throw error;
    });
  }
}
