import { randomUUID } from 'node:crypto';
import type { PageMessage } from '@corvantile/platform-page/host-protocol';
import { decode } from '@corvantile/platform-page/wire-codec';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

/** What a window's last page sends may come after its window has gone. */
const PATIENCE_MS = 10_000;
const SECRET_LENGTH = randomUUID().length;

/** Where what pages say as they leave finds their lines: it comes as a request, which any page could make. */
export class LastWords {
  readonly #listeners = new Map<string, (message: PageMessage) => void>();

  /** Gives the secret that proves the sender. */
  expectFrom(session: Session, listener: (message: PageMessage) => void): string {
    const secret = randomUUID();
    this.#listeners.set(secret, listener);
    session.onClose(() => void realTime.after(PATIENCE_MS, () => this.#listeners.delete(secret)));
    return secret;
  }

  hear(body: string): void {
    const listener = this.#listeners.get(body.slice(0, SECRET_LENGTH));
    listener?.(decode(body.slice(SECRET_LENGTH)) as PageMessage);
  }
}
