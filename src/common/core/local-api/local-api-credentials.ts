/** The way into one run of a program's local API. The program picks port and password anew at each start. */
export interface LocalApiCredentials {
  address: string;
  port: number;
  username: string;
  /** Commands the player's account: it goes into the `Authorization` header and nowhere else. */
  password: string;
}

export const LOCAL_USER = { address: '127.0.0.1', username: 'riot' };

export function basicAuthorization({ username, password }: LocalApiCredentials): string {
  return `Basic ${Buffer.from(`${username}:${password}`).toString('base64')}`;
}

/** `name:pid:port:password:protocol`. A file that the program is still writing counts as none. */
export function parseLockfile(text: string): LocalApiCredentials | null {
  const [, , portText = '', password, protocol] = text.split(':');
  const port = parsePort(portText);
  // Without the field behind it, the password itself may be cut short.
  return port && password && protocol !== undefined ? { ...LOCAL_USER, port, password } : null;
}

export function parsePort(text: string): number | null {
  const port = Number.parseInt(text, 10);
  return port > 0 ? port : null;
}
