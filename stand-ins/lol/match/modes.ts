import { QueueId } from '@corvantile/game-lol/client/queue-ids';

export interface Mode {
  /** As the client spells it. */
  queue: { id: number; type: string; gameMode: string; mapId: number; name: string; isRanked: boolean };
  teamSize: number;
  playerCount: number;
  /**
   * In a `draft` the teams ban and then pick in turns; in `simultaneous` all ban and then all pick at once; in
   * `dealt` each is given a champion and may swap it for one on the bench; in `skipped` all have chosen in the lobby.
   */
  selection: 'draft' | 'simultaneous' | 'dealt' | 'skipped';
  /** How long the game lasts, in seconds. */
  length: number;
}

const howlingAbyss = { teamSize: 5, playerCount: 10, selection: 'dealt', length: 18 * 60 } as const;

export const MODES = {
  ranked: {
    queue: {
      id: QueueId.LOL_RANKED_SOLO_5x5,
      type: 'RANKED_SOLO_5x5',
      gameMode: 'CLASSIC',
      mapId: 11,
      name: 'Ranked Solo/Duo',
      isRanked: true,
    },
    teamSize: 5,
    playerCount: 10,
    selection: 'draft',
    length: 30 * 60,
  },
  swiftplay: {
    queue: {
      id: QueueId.LOL_SWIFTPLAY,
      type: 'SWIFTPLAY',
      gameMode: 'SWIFTPLAY',
      mapId: 11,
      name: 'Swiftplay',
      isRanked: false,
    },
    teamSize: 5,
    playerCount: 10,
    selection: 'skipped',
    length: 30 * 60,
  },
  aram: {
    ...howlingAbyss,
    queue: {
      id: QueueId.LOL_ARAM_UNRANKED_5x5,
      type: 'ARAM_UNRANKED_5x5',
      gameMode: 'ARAM',
      mapId: 12,
      name: 'ARAM',
      isRanked: false,
    },
  },
  mayhem: {
    ...howlingAbyss,
    queue: {
      id: QueueId.LOL_ARAM_MAYHEM,
      type: 'KIWI',
      gameMode: 'KIWI',
      mapId: 12,
      name: 'ARAM: Mayhem',
      isRanked: false,
    },
  },
  arena: {
    queue: {
      // It comes back under another number each time, and the app knows only some.
      id: 1740,
      type: 'CHERRY',
      gameMode: 'CHERRY',
      mapId: 30,
      name: 'Arena',
      isRanked: false,
    },
    teamSize: 2,
    playerCount: 16,
    selection: 'simultaneous',
    length: 21 * 60 + 40,
  },
} satisfies Record<string, Mode>;

export type ModeName = keyof typeof MODES;
