/** The URL scheme whose links start the app. */
export const CORV_PROTOCOL_NAME = 'corvantile-ow';

/** The overlay platform starts the app with this argument when a game starts. */
export const OW_GAME_LAUNCH_ARG = '--ow-game-launch';

/** The watchdog starts the app with this argument, and a count, after a crash or a hang. */
export const RESTART_ATTEMPT_ARG = '--restart-attempt=';

/** The steps of the move from the earlier edition. Only the web app reads them. */
export const ElectronMigrationPhase = {
  PHASE_3: 'PHASE_3',
  PHASE_4: 'PHASE_4',
  PHASE_5: 'PHASE_5',
  PHASE_6: 'PHASE_6',
} as const;

export type ElectronMigrationPhase = (typeof ElectronMigrationPhase)[keyof typeof ElectronMigrationPhase];
