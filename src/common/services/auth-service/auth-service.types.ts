import type { StartAuthOptions } from '@corvantile/corv-shared/common/types/desktop/account.types';

export interface TokenResponse {
  access_token: string;
  refresh_token: string;
  /** Seconds. */
  expires_in: number;
  scope: string;
  token_type: string;
}

/**
 * Signs the user in through the system browser (OAuth 2 with PKCE) and keeps them signed in. Announces
 * `SIGN_IN`, `ON_REFRESH_TOKEN`, `SIGN_OUT` and `AUTH_ERROR`.
 */
export interface AuthService {
  /** Opens the sign-in page in the browser. Never rejects. */
  startAuth(this: void, options?: StartAuthOptions): Promise<void>;
  /**
   * Takes the browser's answer, a `corvantile-ow://auth` link or the loopback callback, and exchanges its
   * code. Null for a link that is ignored because answers come by loopback. The result holds the refresh
   * token, so it is neither logged nor handed to a page.
   */
  finishAuth(this: void, url: URL): Promise<TokenResponse | null>;
  /** Forgets the credentials and ends the browser's session too. Never rejects. */
  signOut(this: void, pathToNavigate?: string): Promise<void>;
  /** The access token, refreshed first when it is near its end; null when there is none. Never rejects. */
  getCurrentAuthCredentials(this: void): Promise<string | null>;
  /** Settles once a token that a server refuses has been replaced, or can't be now. Never rejects. */
  renewRefusedToken(this: void, accessToken: string): Promise<void>;
  isAuthorized(): Promise<boolean>;
}
