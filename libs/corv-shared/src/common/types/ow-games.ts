/** The overlay platform's ids of the games that the app knows. `OwGameId[id]` gives an id's name. */
export enum OwGameId {
  LCU = 5426,
  LCU_Launcher = 10902,
  LCU_PBE = 22848,
  TFT_UNREAL_PBE = 28162,
  TFT_UNREAL = 28164,
  Valorant = 21640,
  Diablo4 = 22700,
  Deadlock = 24482,
  POE2 = 24886,
  Borderlands4 = 26874,
}

/** All but the League launcher, which holds no match and is no place for an overlay. */
export const PLAYED_GAME_IDS = Object.values(OwGameId).filter(
  (id): id is OwGameId => typeof id === 'number' && id !== OwGameId.LCU_Launcher,
);

export const LEAGUE_CLIENT_HOSTED_GAME_IDS: readonly number[] = [OwGameId.LCU, OwGameId.LCU_PBE];

export const TFT_GAME_IDS: readonly number[] = [OwGameId.TFT_UNREAL, OwGameId.TFT_UNREAL_PBE];

/** The processes whose folder or command line can tell the League client's credentials. */
// @unused
export const LCU_CREDENTIALS_GAME_IDS: readonly number[] = [
  OwGameId.LCU_Launcher,
  OwGameId.LCU,
  OwGameId.LCU_PBE,
];
