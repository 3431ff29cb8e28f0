import type { Stats } from 'node:fs';
import { cp, mkdir, readdir, realpath, rename, rm, rmdir, stat } from 'node:fs/promises';
import { join, posix, relative } from 'node:path';

export function hasErrorCode(error: unknown, ...codes: string[]): boolean {
  return codes.includes((error as NodeJS.ErrnoException | null)?.code ?? '');
}

export async function makeDir(path: string): Promise<void> {
  await mkdir(path, { recursive: true });
}

/** Only a path that does not exist is no failure: "access denied" must not pass for "not there". */
async function statIfPresent(path: string): Promise<Stats | undefined> {
  try {
    return await stat(path);
  } catch (error) {
    if (hasErrorCode(error, 'ENOENT')) return undefined;
    throw error;
  }
}

export async function fileExists(path: string): Promise<boolean> {
  return (await statIfPresent(path))?.isFile() ?? false;
}

export async function dirExists(path: string): Promise<boolean> {
  return (await statIfPresent(path))?.isDirectory() ?? false;
}

/** The sizes of all files in a folder and below it. What can't be read is left out. */
export async function fileSizesIn(folder: string): Promise<number[]> {
  const entries = await readdir(folder, { withFileTypes: true, recursive: true }).catch(() => []);
  const files = entries
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name));
  return Promise.all(files.map(async (file) => (await stat(file).catch(() => null))?.size ?? 0));
}

/**
 * Windows signs its user in at whatever server a path names, merely to look whether a file is there. A path may also
 * name one only once another is joined to it.
 */
export function isLocalPath(path: unknown): boolean {
  return typeof path === 'string' && ![path, posix.join(path, '/')].some((form) => /^[\\/]{2}/.test(form));
}

/** Whether both paths lead to one folder: slashes, letter case and links can spell it in many ways. */
export async function isSameFolder(path: string, other: string): Promise<boolean> {
  // One that is away has only its spelling.
  const real = (folder: string) => realpath(folder).catch(() => folder);
  return relative(await real(path), await real(other)) === '';
}

/**
 * Onto an existing folder its files move one by one, which takes neither time nor room; only across drives each is
 * copied. One that can't move holds up no other, and fails the call at its end.
 */
export async function moveFolder(source: string, target: string): Promise<void> {
  const isMoved = await rename(source, target).then(
    () => true,
    () => false,
  );
  if (isMoved) return;
  await makeDir(target);
  const failures: unknown[] = [];
  for (const entry of await readdir(source, { withFileTypes: true })) {
    const [from, to] = [join(source, entry.name), join(target, entry.name)];
    await (entry.isDirectory() ? moveFolder(from, to) : moveFile(from, to)).catch((error: unknown) =>
      failures.push(error),
    );
  }
  if (failures.length > 0) throw failures[0];
  await rmdir(source);
}

async function moveFile(source: string, target: string): Promise<void> {
  try {
    await rename(source, target);
  } catch {
    await cp(source, target, { preserveTimestamps: true });
    await rm(source);
  }
}
