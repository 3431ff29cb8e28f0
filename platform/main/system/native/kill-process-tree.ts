import { listProcesses } from './process-list';

/**
 * Ends a process and all that it has started. Not with taskkill: while a session ends, Windows refuses to start
 * programs and tells the user so.
 */
export function killProcessTree(pid: number): void {
  const all = listProcesses();
  const tree = all.filter((each) => each.pid === pid);
  for (const parent of tree) {
    tree.push(...all.filter((each) => each.parentPid === parent.pid && each.createTime > parent.createTime));
  }
  for (const each of tree) {
    try {
      process.kill(each.pid, 'SIGKILL');
    } catch {
      // It has ended by itself.
    }
  }
}
