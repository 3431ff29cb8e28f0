/*
 * Brings a session's state up to date with the client's and starts the loads that the differences
 * call for. The loads come last in a pass, because they read the flags and the queue of members
 * that earlier steps fill. Their answers arrive later, through a callback that publishes the
 * state. A new rank of the player starts another pass, and members who appear before the region is
 * known wait on the session for a pass that has it.
 */
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { isAram, isArena } from '@corvantile/game-lol/client/queues';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { isPhaseChangedFromNone } from '@corvantile/game-lol/live-companion/steps';
import {
  hasPlayerStats,
  isQueueSupportQuickPlay,
  isRiftQueue,
} from '@corvantile/game-lol/rules/match/queues';
import { LcTeamKind } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { OnLoaded } from '../loading/data-loader-service';
import type { ObservedPlayerChanges } from '../loading/dynamic-data-service';
import { isMatchupExist, type LcLineMatchup } from '../merging/guides';
import { pickChampionsFilterValueBasedOnRank } from '../merging/ranks';
import { provideSummonerChampionAramStats } from '../merging/team-members';
import { processBans, processBenchChampions } from './bans-and-bench';
import { getSummonerFromTeamsByRiotId } from './member-lookups';
import { processObservableSummoner, processObservableSummonerChampion } from './observed-player';
import { PlayerBuilds } from './player-builds';
import type { LcSession } from './session';
import type { LcSources } from './sources';
import { type LcTeamMemberInfo, type OnPlayerChange, processTeamMembers } from './team-members';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

/** Fills a session's state from its last client state, and starts the loads that the changes call for. */
export class ConversionPass {
  readonly #sources: LcSources;
  readonly #builds: PlayerBuilds;
  readonly #onLoaded: OnLoaded;

  constructor(sources: LcSources, publish: (state: LcState) => void) {
    this.#sources = sources;
    this.#builds = new PlayerBuilds(sources, publish);
    this.#onLoaded = (state) => state && publish(state);
  }

  /** Waits for nothing and publishes nothing: each load publishes when it arrives. */
  processLolLcState(session: LcSession): void {
    // A load that answers late can start a pass too, so a session that is over is left alone, like
    // one without a client state.
    const { state, lcuData: client } = session;
    if (!client || session.isOver) return;
    const champions = this.#sources.staticData.getChampionsByIdDict();
    const onChange = this.#onPlayerChange(session, client);

    void this.#processGameSettings(session, client);
    if (client.observableSummoner?.region) loadWhoWaitedForRegion(session, onChange);
    state.alliesTeam = processTeamMembers(state, LcTeamKind.ALLY, client.allies, champions, onChange);
    state.enemiesTeam = processTeamMembers(state, LcTeamKind.ENEMY, client.enemies, champions, onChange);
    processObservableSummoner(session, client);
    processObservableSummonerChampion(session, client);
    // A status that the state already has is kept; only a missing one is asked for.
    if (session.flags.has('playerChampionChanged'))
      state.player.importedBuild ??= this.#sources.currentBuild.statusFor(state.player.championId);
    if (isRiftQueue(state.queueType)) processBans(session, client, champions);
    if (isAram(state.queueType)) processBenchChampions(session, client, champions);

    void this.#builds.processBuilds(session);
    if (isQueueSupportQuickPlay(state.queueType))
      void this.#builds.processQuickPlay(session, client.quickPlayChampionsSlots);
    this.#loadData(session);
  }

  /** For a player whose profile the backend has just brought up to date. */
  reloadProfile(session: LcSession, riotId: string, region: Region): void {
    const { state } = session;
    this.#sources.loader.forgetLateAnswers();
    // Both changes are given as true because no flag stands for a refreshed profile. There is no
    // return: the player is looked up in the teams as well, and loaded again as a member.
    if (riotId === state.player.riotId)
      this.#loadObservableSummonerDynamicData(session, { playerInfoChanged: true, playerRoleChanged: true });
    const { summoner, champion } = getSummonerFromTeamsByRiotId(state, riotId) ?? {};
    if (!summoner) return;
    const { role, teamKind, isBot } = summoner;
    const shouldLoadCounterPicks = teamKind === LcTeamKind.ENEMY;
    const request = {
      riotId,
      region,
      role,
      teamKind,
      isBot,
      championSlug: champion?.slug,
      shouldLoadCounterPicks,
    };
    // Goes straight to the loader, past the session's queue, so requests that wait there stay for
    // their own load.
    this.#sources.loader.loadTeamsSummonersDynamicData(state, [request], this.#onLoaded);
  }

  /** The game's settings travel with the next publication. */
  async #processGameSettings(
    { state: { player }, prevFlowPhase }: LcSession,
    client: LcuState,
  ): Promise<void> {
    // Without settings every pass tries to get them. Once they are there, only a change of phase
    // that counts as coming from none reads them again.
    if (player.gameSettings && !isPhaseChangedFromNone(prevFlowPhase, client.flowPhase)) return;
    const settings = await this.#sources.gameSettings.ensureDataLoaded();
    if (!settings) return;
    const { summonerSpell1Hotkey, summonerSpell2Hotkey, windowMode } = settings;
    player.gameSettings = { summonerSpell1Hotkey, summonerSpell2Hotkey, windowMode };
  }

  /**
   * Makes the callback that team processing calls for a changed member. The region is fixed when
   * it is made, so each pass needs a new one.
   */
  #onPlayerChange(session: LcSession, client: LcuState): OnPlayerChange {
    const { state } = session;
    const region = client.observableSummoner?.region;
    return (member, info, { shouldLoadData, shouldLoadCounterPicks, shouldUpdateState }) => {
      // Raised before the region is checked, so that the pass reacts to the change even if the
      // member has to wait.
      if (shouldUpdateState) session.flags.add('teamMemberPlayerChanged');
      // The map has one entry per member: whoever changes twice while waiting is loaded once, with
      // the newest info.
      if (!region) return void session.membersBeforeRegion.set(member, info);
      if (shouldLoadData || shouldLoadCounterPicks) {
        if (isAram(state.queueType) && info.teamKind === LcTeamKind.ALLY)
          provideSummonerChampionAramStats(member, session.aramChampions);
        // A newer request for the same member replaces the one in the queue. The rank is read at
        // this moment, which is why a change of rank needs another pass. Spreading false adds no
        // key, so requests without counter picks carry no rank.
        session.teamMembersSummonersToLoad.set(member, {
          ...info,
          region,
          shouldLoadCounterPicks,
          ...(shouldLoadCounterPicks && {
            enemiesStatsRank: pickChampionsFilterValueBasedOnRank(state.player.queueRank),
          }),
        });
      }
      if (isRiftQueue(state.queueType)) this.#subscribeForRefreshProfileIfNeeded(session, info, region);
    };
  }

  #subscribeForRefreshProfileIfNeeded(
    session: LcSession,
    { riotId, isBot }: LcTeamMemberInfo,
    region: Region,
  ) {
    if (!riotId || isBot || session.isProfileUpdated.has(riotId)) return;
    // Nobody awaits this, so a rejection has to be caught here; it costs the refresh and not the
    // pass.
    this.#sources.profiles
      .subscribeOnceForRefreshProfile(riotId, region)
      .catch((error: unknown) => logger.error('subscribe for refresh profile error: ', error));
  }

  #loadData(session: LcSession): void {
    const { state, flags } = session;
    const { loader } = this.#sources;
    const isRift = isRiftQueue(state.queueType);
    const isChampionChanged = flags.has('playerChampionChanged');

    if (isArena(state.queueType)) {
      loader.loadArenaChampionsList(state, this.#onLoaded);
      loader.loadArenaTopSynergies(state, this.#onLoaded);
      loader.loadArenaAllyChampionSynergies(state, this.#onLoaded);
    }
    // No flag guards this call: it is made on every pass, including the one that a change of rank
    // starts.
    loader.loadMatchupInsights(state, this.#onLoaded);
    const playerInfoChanged = flags.has('playerInfoChanged');
    const playerRoleChanged = flags.has('playerRoleChanged');
    if (isRift && (playerInfoChanged || playerRoleChanged))
      this.#loadObservableSummonerDynamicData(session, { playerInfoChanged, playerRoleChanged });
    // The bench counts too, as in ARAM its champions are loaded together with those of the
    // members.
    if (flags.has('teamMemberPlayerChanged') || flags.has('benchChampionsChanged'))
      this.#loadTeamMembers(session);
    if (isChampionChanged && !isArena(state.queueType))
      loader.loadObservableSummonerStaticData(state, this.#onLoaded);

    // Compared with what the state holds and not by a flag, so a matchup is asked for in every
    // pass until the state has it.
    const matchups = isRift ? missingMatchups(state) : [];
    if (matchups.length === 0) return;
    flags.add('matchupChanged');
    loader.loadTeamsSummonersStaticData(state, matchups, this.#onLoaded);
  }

  #loadObservableSummonerDynamicData(session: LcSession, changes: ObservedPlayerChanges): void {
    const { state } = session;
    // The load writes the new rank into this same state, so the old one has to be held before it
    // starts.
    const rankBefore = state.player.queueRank;
    this.#sources.loader.loadObservableSummonerDynamicData(state, changes, (loaded) => {
      this.#onLoaded(loaded);
      // Counter picks and matchup insights are those of the player's own rank.
      if (isDeepEqual(rankBefore, state.player.queueRank)) return;
      // The passes end once the rank settles: going from no rank to gold runs one more, and gold
      // after gold returns above.
      this.processLolLcState(session);
      // The pass loads members only when a flag says so, and a change that concerns counter picks
      // alone need not raise one. Without this call such requests could stay in the queue.
      this.#loadTeamMembers(session);
    });
  }

  #loadTeamMembers({ state, teamMembersSummonersToLoad, aramChampions }: LcSession): void {
    // Copied before the queue is cleared, so each request is handed over once. In a queue type
    // that has neither player stats nor ARAM they are dropped.
    const requests = [...teamMembersSummonersToLoad.values()];
    teamMembersSummonersToLoad.clear();
    const { loader } = this.#sources;
    if (hasPlayerStats(state.queueType)) {
      loader.loadTeamsSummonersDynamicData(state, requests, this.#onLoaded);
    } else if (isAram(state.queueType)) {
      // With ahri and lux in the requests, jinx on the bench and lux already in aramChampions,
      // only ahri and jinx are asked for.
      const slugs = [...requests, ...(state.benchChampions ?? [])]
        .map(({ championSlug }) => championSlug)
        .filter(isDef)
        .filter((slug) => !aramChampions.has(slug));
      loader.loadAramDynamicData(state, aramChampions, slugs, this.#onLoaded);
    }
  }
}

/** Call it before the teams are processed: what is loaded for their changes is newer. */
function loadWhoWaitedForRegion({ membersBeforeRegion }: LcSession, onChange: OnPlayerChange): void {
  // The flags of the original change were not kept, so everything is loaded except counter picks.
  const flags = { shouldLoadData: true, shouldUpdateState: true, shouldLoadCounterPicks: false };
  // The caller has checked the region that onChange was made with, so no member is put back into
  // the map during the loop.
  for (const [member, info] of membersBeforeRegion) onChange(member, info, flags);
  membersBeforeRegion.clear();
}

/**
 * Pairs the player's champion with that of each enemy and leaves out the pairs already known. For
 * ahri against zed, lux and an enemy yet to pick, with zed known, only ahri against lux remains.
 * Before the player has a champion the list is empty.
 */
function missingMatchups({
  player: { championSlug, playingAgainst },
  enemiesTeam,
}: LcState): LcLineMatchup[] {
  return enemiesTeam
    .flatMap((enemy) =>
      championSlug && enemy.champion ? { champion: championSlug, enemyChampion: enemy.champion.slug } : [],
    )
    .filter((matchup) => !isMatchupExist(playingAgainst, matchup));
}
