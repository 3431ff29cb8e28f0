import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { validateQueue } from '@corvantile/game-lol/rules/match/queues';
import { getLogger, LolLoggingCategory } from '../../logging';
import { getTeamMemberByRiotId } from '../conversion/member-lookups';
import { hasMatchupInsights } from '../conversion/queue-rules';
import {
  connectObservableSummonerStaticData,
  connectPlayersStaticData,
  isMatchupExist,
  type LcLineMatchup,
} from '../merging/guides';
import {
  connectObservablePlayerData,
  getMetaChampionByRole,
  type TierData,
} from '../merging/observed-player';
import { pickChampionsFilterValueBasedOnRank } from '../merging/ranks';
import { type AramCache, connectAramDynamicData, connectPlayersDynamicData } from '../merging/team-members';
import type {
  LcTeamMemberRequest,
  LolDynamicDataServiceImpl,
  ObservedPlayerChanges,
} from './dynamic-data-service';
import type { LolObservableSummonerDataLoaderImpl, LolTeamsSummonerDataLoaderImpl } from './guide-loaders';

const logger = getLogger(LolLoggingCategory.LolDataLoaderService);

/** Called when a load has ended: with the record that it wrote into, or with null when it brought nothing. */
export type OnLoaded = (state: LcState | null) => unknown;

interface StaticData {
  getStaticData(): TierData;
}

/** The fields that one answer fills whole. */
type LoadedField =
  | 'arenaChampionsList'
  | 'arenaTopSynergies'
  | 'arenaAllyChampionSynergies'
  | 'matchupInsights';

/** What is remembered between two resets. A late load holds on to its own, and so disturbs no later match. */
class MatchLoads {
  /** By Riot ID or champion slug: of two answers about one subject, the later request's is merged last. */
  readonly queues = new Map<string, SerialQueue>();
  readonly busyFields = new Set<LoadedField>();
  allyRiotId: string | undefined;
  allyChampionSlug: string | undefined;
  insightsKey: string | undefined;
}

/** Loads backend data into the state record that it is handed. No load is waited for, and none fails outward. */
export class LolDataLoaderServiceImpl {
  readonly #staticData: StaticData;
  readonly #guides: LolObservableSummonerDataLoaderImpl;
  readonly #matchups: LolTeamsSummonerDataLoaderImpl;
  readonly #dynamic: LolDynamicDataServiceImpl;
  #loads = new MatchLoads();

  constructor(
    staticData: StaticData,
    guides: LolObservableSummonerDataLoaderImpl,
    matchups: LolTeamsSummonerDataLoaderImpl,
    dynamic: LolDynamicDataServiceImpl,
  ) {
    this.#staticData = staticData;
    this.#guides = guides;
    this.#matchups = matchups;
    this.#dynamic = dynamic;
  }

  /** Loads that are under way still end, in the record that they were given. */
  reset(): void {
    this.#loads = new MatchLoads();
    this.#guides.forgetFailures();
    this.#matchups.forgetFailures();
  }

  loadObservableSummonerDynamicData(
    state: LcState,
    changes: ObservedPlayerChanges,
    onLoaded: OnLoaded,
  ): void {
    const { riotId, summonerRegion, role } = state.player;
    if (!riotId) return logger.error("can't load observable summoner dynamic data, riotId is not defined");
    const { gameName, tagLine } = parseUserRiotId(riotId);
    if (!gameName)
      return logger.error("can't load observable summoner dynamic data, gameName or tagLine is not defined", {
        riotId,
      });
    const metaPickChampionSlug = getMetaChampionByRole(this.#staticData.getStaticData(), role);
    const player = { gameName, tagLine, summonerRegion, role, metaPickChampionSlug };

    this.#enqueue(
      riotId,
      ' Error occurred while try to process observable summoner dynamic data',
      async () => {
        const answer = await this.#dynamic.loadObservableSummonerDynamicData(player, changes);
        onLoaded(connectObservablePlayerData(state, answer, this.#staticData.getStaticData()));
      },
    );
  }

  loadTeamsSummonersDynamicData(
    state: LcState,
    members: readonly LcTeamMemberRequest[],
    onLoaded: OnLoaded,
  ): void {
    const queue = validateQueue(state.queueType);
    if (!queue) return logger.error("can't load teams summoners dynamic data, queue is not defined");
    const keyOf = ({ riotId, championSlug }: LcTeamMemberRequest) => riotId || championSlug || '';
    for (const [index, member] of members.filter(keyOf).entries()) {
      this.#enqueue(
        keyOf(member),
        'Error occurred while try to process teams summoners dynamic data',
        async () => {
          const answer = await this.#dynamic.loadTeamSummonerDynamicData(member, queue, index);
          onLoaded(connectPlayersDynamicData(state, queue, member, answer));
        },
      );
    }
  }

  loadAramDynamicData(state: LcState, cache: AramCache, slugs: readonly string[], onLoaded: OnLoaded): void {
    for (const [index, slug] of slugs.entries()) {
      this.#enqueue(slug, 'Error occurred while try to process aram dynamic data', async () => {
        const answer = await this.#dynamic.loadAramDynamicData(slug, index);
        onLoaded(connectAramDynamicData(state, cache, slug, answer));
      });
    }
  }

  loadObservableSummonerStaticData(state: LcState, onLoaded: OnLoaded): void {
    const { player, queueType } = state;
    const { championSlug, riotId } = player;
    if (!championSlug)
      return logger.warn("Can't fetch observable summoner static data: player champion slug is empty", {
        riotId,
      });
    void attempt('Error occurred while try to process observable summoner champion static data', async () => {
      const answer = await this.#guides.ensureDataLoaded({ championSlug, queueType });
      // The guide of a later champion may have come first, out of the cache.
      onLoaded(
        player.championSlug === championSlug ? connectObservableSummonerStaticData(state, answer) : null,
      );
    });
  }

  loadTeamsSummonersStaticData(state: LcState, matchups: readonly LcLineMatchup[], onLoaded: OnLoaded): void {
    for (const [index, matchup] of matchups.entries()) {
      this.#enqueue(
        matchup.champion,
        'Error occurred while try to process teams summoners static data',
        async () => {
          // A pair is asked for again and again until it has arrived.
          if (isMatchupExist(state.player.playingAgainst, matchup)) return;
          const answer = await this.#matchups.ensureDataLoaded({
            index,
            enemyChampion: matchup.enemyChampion,
          });
          onLoaded(connectPlayersStaticData(state, matchup, answer));
        },
      );
    }
  }

  loadArenaChampionsList(state: LcState, onLoaded: OnLoaded): void {
    if (state.arenaChampionsList) return;
    this.#fill(state, 'arenaChampionsList', onLoaded, () => this.#dynamic.loadArenaChampionsList());
  }

  loadArenaTopSynergies(state: LcState, onLoaded: OnLoaded): void {
    if (state.arenaTopSynergies) return;
    this.#fill(state, 'arenaTopSynergies', onLoaded, () => this.#dynamic.loadArenaTopSynergies());
  }

  loadArenaAllyChampionSynergies(state: LcState, onLoaded: OnLoaded): void {
    const loads = this.#loads;
    loads.allyRiotId ??= state.alliesTeam
      .map(({ summoner }) => summoner?.riotId)
      .find((riotId) => riotId && riotId !== state.player.riotId);
    const slug = getTeamMemberByRiotId(state.alliesTeam, loads.allyRiotId)?.champion?.slug;
    if (!slug || slug === loads.allyChampionSlug) return;
    this.#fill(state, 'arenaAllyChampionSynergies', onLoaded, () => {
      loads.allyChampionSlug = slug;
      return this.#dynamic.loadArenaAllyChampionSynergies(slug);
    });
  }

  /** Once for each champion, queue and rank, even if that request fails. */
  loadMatchupInsights(state: LcState, onLoaded: OnLoaded): void {
    const { championSlug: slug, queueRank } = state.player;
    if (!slug || !hasMatchupInsights(state.queueType)) return;
    const variables = {
      slug,
      rank: pickChampionsFilterValueBasedOnRank(queueRank),
      queue: validateQueue(state.queueType),
    };
    const key = JSON.stringify(variables);
    if (key === this.#loads.insightsKey) return;
    this.#fill(state, 'matchupInsights', onLoaded, () => {
      this.#loads.insightsKey = key;
      return this.#dynamic.loadMatchupInsights(variables);
    });
  }

  #enqueue(key: string, failure: string, job: () => Promise<void>): void {
    const { queues } = this.#loads;
    const queue = queues.get(key) ?? new SerialQueue();
    queues.set(key, queue);
    void queue.add(() => attempt(failure, job));
  }

  /** Does nothing while a load of that field is under way. */
  #fill<Field extends LoadedField>(
    state: LcState,
    field: Field,
    onLoaded: OnLoaded,
    load: () => Promise<LcState[Field]>,
  ): void {
    const { busyFields } = this.#loads;
    if (busyFields.has(field)) return;
    busyFields.add(field);
    void attempt(`Error occurred while try to load ${field}`, async () => {
      state[field] = await load().finally(() => busyFields.delete(field));
      onLoaded(state);
    });
  }
}

function attempt(failure: string, job: () => Promise<void>): Promise<void> {
  return job().catch((error: unknown) => logger.error(failure, error));
}
