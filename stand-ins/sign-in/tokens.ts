import { createHash, randomUUID } from 'node:crypto';

type Kind = 'code' | 'access' | 'refresh' | 'redirect' | 'documents';

const checkOf = (text: string) => createHash('sha256').update(text).digest('hex').slice(0, 12);

/**
 * Makes every secret of the deployment. A token carries its own check digits, so that a sign-in made against
 * one run of the stand-ins still holds in the next.
 */
export class Tokens {
  /** All that must never stand in a file in clear: what was issued, and what the app sent as a secret. */
  readonly secrets = new Set<string>();
  readonly #spent = new Set<string>();

  issue(kind: Kind): string {
    const body = `${kind}-${randomUUID()}`;
    const token = `${body}-${checkOf(body)}`;
    this.secrets.add(token);
    return token;
  }

  isValid(kind: Kind, token: string | null | undefined): token is string {
    const [, body = '', check] = /^(.+)-(\w+)$/.exec(token ?? '') ?? [];
    return body.startsWith(`${kind}-`) && check === checkOf(body) && !this.#spent.has(token ?? '');
  }

  /** True once for a valid token. */
  spend(kind: Kind, token: string | null): boolean {
    if (!this.isValid(kind, token)) return false;
    this.#spent.add(token);
    return true;
  }
}
