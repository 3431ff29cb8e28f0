/** The account as the web app hands it over. It may hold more; these are the fields that the desktop reads. */
export interface AccountData {
  uid?: string | null;
  login?: string | null;
  email?: string | null;
  level?: string | null;
  settings?: { key: string; value?: string | null }[] | null;
}

export interface StartAuthOptions {
  /** The theme of the sign-in pages. */
  game?: string | null;
  lang?: string | null;
  /** The path of the web app to open afterwards. */
  returnPath?: string | null;
  /** Handed to the authorisation server unchanged. */
  kind?: string | null;
}

/** Whom a messaging token names; one of the two is enough. */
export interface IterableIdentity {
  userID?: string | null;
  email?: string | null;
}
