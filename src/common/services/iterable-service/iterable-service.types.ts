import type { IterableIdentity } from '@corvantile/corv-shared/common/types/desktop/account.types';

/** Signs the tokens with which the web app identifies the user to the in-app messaging service. */
export interface IterableService {
  /** Good for 15 minutes. Rejects when the deployment gave no key, or the identity is empty. */
  generateJWT(this: void, identity: IterableIdentity): Promise<string>;
}
