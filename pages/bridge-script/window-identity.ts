import type { ImageAddresses } from '@corvantile/corv-shared/common/consts/deployment';

export interface WindowIdentity {
  key: string | null;
  type: string | undefined;
  token: string | undefined;
  version: string | undefined;
  isDevMode: boolean;
  /** Only for a game's local page. A page of the web app is of the game that its path names. */
  game: string | undefined;
  addresses: Partial<ImageAddresses>;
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
    game: read('window_game'),
    addresses: { CDN_URL: read('cdn_url'), GAME_DATA_MIRROR_URL: read('game_data_mirror_url') },
  };
}
