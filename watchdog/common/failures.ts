export function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : '';
}

export function stackOf(error: unknown): string {
  return (error instanceof Error && error.stack) || '';
}

export function codeOf(error: unknown): string | undefined {
  return (error as NodeJS.ErrnoException | undefined)?.code;
}

/** For steps without which the script can still do its job. */
export function ignoringFailure(step: () => unknown): void {
  try {
    step();
  } catch {
    // There is nobody to tell.
  }
}
