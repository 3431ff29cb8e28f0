/*
 * Asks with signal 0, which ends nothing; a refusal with EPERM still proves life.
 */
import { codeOf } from './failures';

export function isPidAlive(pid: number): boolean {
  if (!Number.isInteger(pid) || pid <= 0) return false;
  try {
    process.kill(pid, 0);
    return true;
  } catch (error) {
    return codeOf(error) === 'EPERM';
  }
}
