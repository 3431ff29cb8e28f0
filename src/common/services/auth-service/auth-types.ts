export const AuthApiPath = {
  AUTH: '/oauth2/auth',
  TOKEN: '/oauth2/token',
  CALLBACK: '/oauth/callback',
} as const;

export const AuthWebPath = {
  SIGN_OUT: '/desktop/sign-out',
  SIGN_IN_COMPLETE: '/desktop/sign-in-complete',
} as const;

export const AuthFeatures = { CONFIRMATION: 'oauth2_confirmation' } as const;

export const AuthResponseType = {
  CODE: 'code',
  AUTH_CODE: 'authorization_code',
  REFRESH_TOKEN: 'refresh_token',
} as const;

/** Times are milliseconds since the epoch. */
export interface AuthCredentials {
  accessToken: string;
  refreshToken: string;
  /** When the access token runs out. */
  expiresAt: number;
  createdAt: number;
  /** Reported in diagnostics, never tested. */
  expirationDate: number;
}

/** What the browser brings back from the authorisation server. */
export interface AuthAnswer {
  code: string;
  state: string;
  /** Few servers repeat it here. */
  scope?: string;
}

export type Form = Record<string, string | null | undefined>;
