/** Sends a command to the app's platform through the stand-ins' desk. */
export async function callDesk<Result = void>(command: string, ...args: unknown[]): Promise<Result> {
  const response = await fetch('/desk', { method: 'POST', body: JSON.stringify({ command, args }) });
  if (!response.ok) throw new Error(await response.text());
  return ((await response.json()) as { result: Result }).result;
}
