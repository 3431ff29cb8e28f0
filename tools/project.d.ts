export declare const PROJECT_ROOT: string;
export declare const fromRoot: (...segments: string[]) => string;
export declare const readJson: <Content>(path: string) => Content;
/** The package names of the base tsconfig, for the bundler and the test runner. */
export declare const PACKAGE_ALIASES: {
  [k: string]: string;
};
