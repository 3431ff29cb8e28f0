export interface WindowIdentity {
  key: string | null;
  type: string | undefined;
  token: string | undefined;
  version: string | undefined;
  isDevMode: boolean;
}

/** A page learns who it is from its window's arguments, never from its address. */
export function readWindowIdentity(argv: readonly string[]): WindowIdentity {
  const read = (name: string) => {
    const prefix = `--${name}=`;
    return argv.find((argument) => argument.startsWith(prefix))?.slice(prefix.length);
  };
  return {
    key: read('window_key') ?? null,
    type: read('window_type'),
    token: read('window_token'),
    version: read('version'),
    isDevMode: read('dev_mode') === 'true',
  };
}
