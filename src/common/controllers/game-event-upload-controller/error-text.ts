/** Includes the cause, where a failed request keeps its real reason. */
export function errorText(error: unknown): string {
  if (typeof error === 'string') return error;
  if (error instanceof Error) {
    const { cause } = error;
    const text = error.stack || `${error.name}: ${error.message}`;
    return cause ? `${text}\ncaused by: ${cause instanceof Error ? errorText(cause) : String(cause)}` : text;
  }
  try {
    return JSON.stringify(error) ?? String(error);
  } catch {
    return String(error);
  }
}
