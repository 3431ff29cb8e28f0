/** With the cause: a request that gets no answer has "fetch failed" for its message. */
export function messageOf(error: unknown): string {
  if (!(error instanceof Error)) return '';
  const cause = messageOf(error.cause) || codeOf(error.cause);
  return cause ? `${error.message}: ${cause}` : error.message;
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
