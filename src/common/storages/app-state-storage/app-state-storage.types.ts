/** What holds only for this run. */
export interface AppStateStorage {
  /** As the web app last reported it; false until then. */
  readonly isAppFocused: boolean;
  setIsAppFocused(value: boolean): void;
}
