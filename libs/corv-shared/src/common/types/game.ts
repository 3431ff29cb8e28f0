import type { EnumValue } from '../utils/enums';

/**
 * The slug by which the whole system names a game. `NEWS`, `BATTLE_PASS` and `MGP` are sections of the
 * web app that share the games' first path segment. A manifest may name a slug that is not listed here.
 */
export const Game = {
  LOL: 'lol',
  TFT: 'tft',
  VALORANT: 'valorant',
  DESTINY_2: 'destiny-2',
  DIABLO_4: 'diablo-4',
  EXAMPLE_GAME: 'example-game',
  DEADLOCK: 'deadlock',
  POE: 'poe',
  POE_2: 'poe-2',
  RIFTBOUND: 'riftbound',
  MHW: 'mhw',
  MARVEL_RIVALS: 'marvel-rivals',
  ELDEN_RING_NIGHTREIGN: 'elden-ring-nightreign',
  ZZZ: 'zzz',
  NEWS: 'articles',
  BORDERLANDS_4: 'borderlands-4',
  HADES_2: 'hades-2',
  BATTLE_PASS: 'reward-pass',
  MGP: 'profile',
  XKO: '2xko',
  ENDFIELD: 'arknights-endfield',
  OVERWATCH: 'overwatch',
  MARATHON: 'marathon',
  STS_2: 'slay-the-spire-2',
  NTE: 'neverness-to-everness',
  WOWFOR: 'wow-forever',
  HSR: 'honkai-star-rail',
  WUWA: 'wuthering-waves',
  GI: 'genshin-impact',
  THE_BAZAAR: 'the-bazaar',
} as const;
export type Game = EnumValue<typeof Game>;
