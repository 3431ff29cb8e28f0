import type { FirestoreDocStatus } from '@corvantile/common/services/document-store-service/document-store-service.types';
import {
  type GqlApiService,
  type GqlRequestOptions,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { type LcuState, type LcuTeamMember, resetState } from '@corvantile/game-lol/client/lcu-state';
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { OWN_PLAYER, type Player } from '@corvantile/stand-ins/lol/data-set/players';
import { backendsBed } from './backends.fixture';
import { LolLcChampionBuildsServiceImpl } from './builds/champion-builds-service';
import { LolLiveCompanionServiceImpl } from './live-companion-service.impl';
import { LolDataLoaderServiceImpl } from './loading/data-loader-service';
import { LolDynamicDataServiceImpl } from './loading/dynamic-data-service';
import { LolObservableSummonerDataLoaderImpl, LolTeamsSummonerDataLoaderImpl } from './loading/guide-loaders';
import { LolProfileRefreshServiceImpl } from './profile-refresh/profile-refresh-service';
import { CombosRunesSpells } from './static-data/combos-runes-spells';
import { LolStaticDataServiceImpl } from './static-data/static-data-service';

export const riotIdOf = ({ gameName, tagLine }: Player) => `${gameName}#${tagLine}`;

/** A player whose name the client keeps to itself. */
export function hidden(role: Rolename, fields: Partial<LcuTeamMember> = {}): LcuTeamMember {
  const undecided = { selectedChampion: 0, pickingChampion: 0, picking: false, championLocked: false };
  return { role, spells: [], summonerId: 0, gameName: null, ...undecided, ...fields };
}

/** With the champion that the data set gives them. */
export function named(player: Player, role: Rolename, fields: Partial<LcuTeamMember> = {}): LcuTeamMember {
  const { gameName, summonerId, champion } = player;
  return hidden(role, {
    gameName,
    summonerId,
    riotId: riotIdOf(player),
    selectedChampion: champion.riotId,
    ...fields,
  });
}

/** The own player alone in a champion select. The queue's id only has to be a supported one. */
export function clientState(
  fields: Partial<LcuState> = {},
  queueType: GameQueueType = 'RANKED_SOLO',
): LcuState {
  const { summonerId, region } = OWN_PLAYER;
  return {
    ...resetState(),
    flowPhase: 'ChampSelect',
    phase: 'CHOOSE_CHAMP',
    isGameSupported: true,
    queueType,
    queueInfo: {
      id: QueueId.LOL_RANKED_SOLO_5x5,
      type: 'RANKED_SOLO_5X5',
      gameMode: 'CLASSIC',
      unknownQueueSetToDefault: false,
    },
    observableSummoner: { riotId: riotIdOf(OWN_PLAYER), summonerId, region, riotRegion: region },
    allies: [named(OWN_PLAYER, 'MID')],
    ...fields,
  };
}

/** Two steps outlast the stagger of a team's requests; no time limit runs out in a few of them. */
const STEP_MS = 250;
/** Until a request that fails has used up its retries. */
export const RETRIES_MS = 7000;

/** The live companion with its real loaders, on the stand-in backends and a clock that moves only in `settle`. */
export async function companionBed() {
  const bed = await backendsBed();
  const { bus, clock } = bed;
  const sent: { operation: string; variables: Record<string, unknown> }[] = [];
  const underWay = new Set<Promise<unknown>>();
  /** By operation. */
  const faults = new Map<string, 'fail' | Promise<void>>();

  const gql: GqlApiService = {
    async getConnection(type) {
      if (faults.get(type) === 'fail') throw new Error('no connection');
      const real = await bed.gql.getConnection(type);
      async function request<Data, Variables>(options: GqlRequestOptions<Data, Variables>) {
        const operation = /(?:query|mutation) (\w+)/.exec(options.query)![1]!;
        sent.push({ operation, variables: { ...options.variables } });
        const fault = faults.get(operation);
        if (fault === 'fail') return null;
        if (fault) await fault;
        const answer = real.request(options);
        underWay.add(answer);
        return answer.finally(() => underWay.delete(answer));
      }
      return {
        signal: real.signal,
        request,
        rawRequest: request,
        outwaitPause: (...args) => real.outwaitPause(...args),
        setAuthToken() {},
      };
    },
  };

  /** Lets time pass until nothing has been sent for `quietMs`, but never while the stand-ins work on an answer. */
  async function settle(quietMs = 2 * STEP_MS): Promise<void> {
    for (let quietFor = 0; quietFor < quietMs;) {
      const seen = sent.length;
      await clock.advance(STEP_MS);
      // The static data is taken in over several turns after its answer.
      const isAssembling = staticData.isLoadingData() && !faults.has('LcStaticData');
      const wasBusy = underWay.size > 0 || sent.length > seen || isAssembling;
      while (underWay.size > 0) await Promise.all([...underWay]).then(() => clock.advance(0));
      quietFor = wasBusy ? 0 : quietFor + STEP_MS;
    }
  }

  /** What the document store reports of the next profile refreshes; nothing ever, unless a test says so. */
  const refresh = { status: (): Promise<FirestoreDocStatus> => new Promise(() => {}) };
  const profiles = new LolProfileRefreshServiceImpl(bus, gql, {
    firestoreWaitForDocStatusChange: () => refresh.status(),
  });
  const staticData = bed.own(new LolStaticDataServiceImpl(bus, gql, clock, bed.runtime));
  const builds = new LolLcChampionBuildsServiceImpl(gql, clock);
  const loader = new LolDataLoaderServiceImpl(
    staticData,
    new LolObservableSummonerDataLoaderImpl(gql, clock),
    new LolTeamsSummonerDataLoaderImpl(gql, clock),
    new LolDynamicDataServiceImpl(gql, clock),
    clock,
  );
  const companion = new LolLiveCompanionServiceImpl(bus, clock, {
    staticData,
    builds,
    profiles,
    spells: bed.own(new CombosRunesSpells(bus, gql, clock)),
    loader: bed.own(loader),
    gameSettings: { ensureDataLoaded: async () => null },
    currentBuild: { statusFor: () => null },
  });
  bed.own(companion);
  bed.own(bus.addEventListener(LolEventBusKeys.LOL_PROFILE_UPDATE, companion.onSummonerProfileUpdate));
  bed.own(bus.addEventListener(LolEventBusKeys.LOL_STATIC_DATA, companion.onStaticData));
  bed.own(bus.addEventListener(LolEventBusKeys.LOL_SUMMONER_SPELLS_LOADED, companion.onSummonerSpells));

  return {
    ...bed,
    companion,
    staticData,
    builds,
    profiles,
    refresh,
    settle,
    publications: bed.heard(LolEventBusKeys.LOL_LC_STATE_CHANGED),
    /** Converts the states, waits for their loads, and gives the live companion's state. */
    async convert(...states: LcuState[]) {
      for (const state of states) companion.processState(state);
      await settle();
      return companion.getState();
    },
    /** The variables of each request of an operation. */
    requests: (operation: string) =>
      sent.filter((one) => one.operation === operation).map((one) => one.variables),
    /** For an operation, or for a type of connection. */
    fail: (subject: string) => void faults.set(subject, 'fail'),
    mend: () => faults.clear(),
    /** Holds back an operation's requests. Gives the function that lets them go, and waits for what follows. */
    hold(operation: string) {
      const { promise, resolve } = Promise.withResolvers<void>();
      faults.set(operation, promise);
      return () => {
        faults.delete(operation);
        resolve();
        return settle();
      };
    },
  };
}
