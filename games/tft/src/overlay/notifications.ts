export enum TftNotificationsStage {
  /** Shown at round 2-2. */
  EARLY = 'EARLY',
  /** Shown at round 3-3. */
  MID = 'MID',
  LATE = 'LATE',
  /** The filter of recommendation requests in early-game rounds. */
  ANY = 'ANY',
}
