import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/** The events of the running game's live data, in its own words. */
export const LolLiveData_EventName = {
  GAME_START: 'GameStart',
  CHAMPION_KILL: 'ChampionKill',
  TURRET_KILLED: 'TurretKilled',
  /** The first turret of the match fell. */
  FIRST_BRICK: 'FirstBrick',
  MULTI_KILL: 'Multikill',
  FIRST_BLOOD: 'FirstBlood',
  MINIONS_SPAWNING: 'MinionsSpawning',
  DRAGON_KILL: 'DragonKill',
  HERALD_KILL: 'HeraldKill',
  BARON_KILL: 'BaronKill',
  GAME_END: 'GameEnd',
  INHIB_RESPAWNING_SOON: 'InhibRespawningSoon',
  /** A whole team is dead at once. */
  ACE: 'Ace',
  INHIBITOR_KILLED: 'InhibKilled',
} as const;
export type LolLiveData_EventName = EnumValue<typeof LolLiveData_EventName>;
