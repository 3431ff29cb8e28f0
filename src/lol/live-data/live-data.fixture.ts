/*
 * Builds small but complete records of the game and the client for tests, along with a bed that
 * holds the real state service. The builders agree on one user, `Me#EUW`, so a live record and a
 * client state made here fit together. Each fills in plain defaults, and a test names only what
 * matters to it.
 */
import { type LcuState, type LcuTeamMember, resetState } from '@corvantile/game-lol/client/lcu-state';
import type {
  LiveApiEvent,
  LiveApiItem,
  LiveApiPlayer,
  LolLiveData,
} from '@corvantile/game-lol/live-data/live-client-data';
import type { LiveStaticItem } from '@corvantile/game-lol/live-data/normalize-data';
import { testBed } from '@corvantile/testing/test-bed';
import { LolLiveGameDataServiceImpl } from './state/live-game-data-service';
import { LolStaticDataStorageImpl } from './state/static-data-storage';

/**
 * One item for each case: 1 is notable by its type alone, 2 has that type but is forced to hide, 3
 * is forced to show, and 4 has neither the type nor a depth.
 */
export const ITEMS: LiveStaticItem[] = [
  { riotId: 1, cost: 3000, depth: 3, type: ['legendary'] },
  { riotId: 2, cost: 2500, depth: 1, type: ['legendary'], gameOverlayNotification: 'force-hide' },
  { riotId: 3, type: ['basic', 'legendary'], depth: 2, gameOverlayNotification: 'force-show' },
  { riotId: 4, cost: 1100, type: ['boots'] },
];
export const NOTABLE_TYPES = [{ slug: 'legendary' }];

export function item(itemID: number, displayName = `Item ${itemID}`): LiveApiItem {
  return { itemID, displayName, canUse: false, consumable: false, count: 1, price: 1, slot: 0 };
}

export function player(riotId: string, champion: string, more: Partial<LiveApiPlayer> = {}): LiveApiPlayer {
  // The summoner name is the Riot ID unless `more` says otherwise. `more` is spread last, so it
  // can override any field, as for a hidden player with an empty Riot ID and his champion as
  // summoner name.
  const names = { riotId, summonerName: riotId, championName: champion };
  const rawChampionName = `game_character_displayname_${champion}`;
  return {
    ...names,
    rawChampionName,
    isDead: false,
    level: 1,
    team: 'CHAOS',
    position: '',
    items: [],
    ...more,
  };
}

export interface Sketch {
  /**
   * Left out, the gold is 500, the only player is the user as Ysolde, and there are no events.
   * Events are numbered from 0 in the order given.
   */
  gold?: number;
  players?: LiveApiPlayer[];
  events?: Omit<LiveApiEvent, 'EventID'>[];
}

/** The player at this computer is `Me#EUW`. */
export function recordAt(gameTime: number, { gold = 500, players, events = [] }: Sketch = {}): LolLiveData {
  return {
    activePlayer: { riotId: 'Me#EUW', summonerName: 'Me#EUW', currentGold: gold, level: 1 },
    allPlayers: players ?? [player('Me#EUW', 'Ysolde')],
    gameData: { gameTime },
    events: { Events: events.map((event, EventID) => ({ EventID, ...event })) },
  };
}

/** The first is the user. */
export function clientStateOf(...riotIds: string[]): LcuState {
  // Needs at least one Riot ID, since the first also becomes the observed summoner. `Me#EUW` gets
  // the game name Me.
  return {
    ...resetState(),
    allies: riotIds.map((riotId) => ({ riotId, gameName: riotId.split('#')[0] }) as LcuTeamMember),
    observableSummoner: { riotId: riotIds[0]!, summonerId: 1, region: null, riotRegion: null },
  };
}

export function liveGameBed() {
  const bed = testBed();
  // The service reads from this same storage, so static data that a test or a controller puts in
  // reach it directly.
  const storage = new LolStaticDataStorageImpl();
  return {
    ...bed,
    storage,
    service: bed.own(new LolLiveGameDataServiceImpl(bed.bus, storage, bed.clock)),
  };
}
