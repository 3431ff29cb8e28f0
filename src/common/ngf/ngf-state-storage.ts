/** What the features and the bridge of one game share. It lives as long as their launcher. */
export class NGFStateStorage {
  #initialPath: string | null = null;

  /** The page that the game's main window opens when it initialises. */
  getInitialPath(): string | null {
    return this.#initialPath;
  }

  setInitialPath(path: string | null): void {
    this.#initialPath = path;
  }
}
