/*
 * Fetches backend data for a state record, merges the answers into that same record and reports
 * through the caller's callback. Loads end up in `#run`, which logs an error, counts it as not
 * loaded and hands the outcome to `Repeats` together with a function that starts the load again.
 * Three ways lead there: `#ask` joins questions about one subject, `#attempt` starts a load at
 * once, and `#fill` writes an answer into one field of the record. What is remembered during a
 * match sits in one `MatchLoads` object. A reset replaces it, so `#ask` and `#fill` compare the
 * object they started with against the current one before they start anything new.
 */
import { isWhole } from '@corvantile/common/services/gql-api-service/partial-answers';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Repeats } from '@corvantile/framework/time/repeats';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { validateQueue } from '@corvantile/game-lol/rules/match/queues';
import type { RequestClock } from '../../api/request-kinds';
import { getLogger, LolLoggingCategory } from '../../logging';
import { getTeamMemberByChampionSlug, getTeamMemberByRiotId, teamOf } from '../conversion/member-lookups';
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
import { Questions } from './questions';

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

/** Tells whether it has brought what it was to bring. */
type Load = () => Promise<boolean>;

/**
 * How `#fill` gets one field. `load` sends the request, `valueOf` turns its answer (or null after
 * a failure) into the field's value, and `isWanted` is checked once the request has ended. Without
 * `isWanted`, whatever comes is taken.
 */
interface FieldLoad<Answer, Value> {
  load(): Promise<Answer | null>;
  valueOf(answer: Answer | null): Value;
  isWanted?(): boolean;
  /** Called when it is no longer wanted. */
  renew?(): void;
}

/** What is remembered between two resets. A late load holds on to its own, and so disturbs no later match. */
class MatchLoads {
  /**
   * Changes add up: a question with just `playerInfoChanged` and one with just `playerRoleChanged`
   * join into one with both, so neither caller loses what it asked for.
   */
  readonly observed = new Questions<ObservedPlayerChanges>((earlier, later) => ({
    playerInfoChanged: earlier.playerInfoChanged || later.playerInfoChanged,
    playerRoleChanged: earlier.playerRoleChanged || later.playerRoleChanged,
  }));
  /**
   * The later request wins field by field, even where it carries undefined. Counter picks are the
   * exception: once wanted, they stay wanted.
   */
  readonly members = new Questions<LcTeamMemberRequest>((earlier, later) => ({
    ...earlier,
    ...later,
    shouldLoadCounterPicks: earlier.shouldLoadCounterPicks || later.shouldLoadCounterPicks,
  }));
  /**
   * The subject contains the slug, so two questions on one subject are equal and need no function
   * to join them.
   */
  readonly aram = new Questions<string>();
  readonly repeats: Repeats;
  /**
   * Fields with a request out. The entry goes when the request ends, whether it succeeded or not.
   */
  readonly busyFields = new Set<LoadedField>();
  /** What an answer lacks, only the clock asks for. */
  readonly answeredFields = new Set<LoadedField>();
  /** Those that failed stay among them until they are repeated. */
  readonly matchupsUnderWay = new Set<string>();
  /**
   * The ally whose champion the arena synergies are for. Once found, the same one is kept until
   * the reset, whatever the order of the team does.
   */
  allyRiotId: string | undefined;
  /**
   * The champion last asked about, noted when the request goes out. A failure leaves it in place,
   * so further calls for the same champion do not ask beside the repeat.
   */
  allyChampionSlug: string | undefined;
  insightsKey: string | undefined;

  constructor(clock: RequestClock) {
    this.repeats = new Repeats(clock);
  }
}

/**
 * Loads backend data into the state record that it is handed. No load is waited for, and none fails outward: what
 * did not come is asked for again until the reset.
 */
export class LolDataLoaderServiceImpl implements Disposable {
  readonly #staticData: StaticData;
  readonly #guides: LolObservableSummonerDataLoaderImpl;
  readonly #matchups: LolTeamsSummonerDataLoaderImpl;
  readonly #dynamic: LolDynamicDataServiceImpl;
  readonly #clock: RequestClock;
  /**
   * Replaced on reset, never emptied: a callback that held on to the earlier object can tell by
   * comparing that its match is over.
   */
  #loads: MatchLoads;

  constructor(
    staticData: StaticData,
    guides: LolObservableSummonerDataLoaderImpl,
    matchups: LolTeamsSummonerDataLoaderImpl,
    dynamic: LolDynamicDataServiceImpl,
    clock: RequestClock,
  ) {
    this.#staticData = staticData;
    this.#guides = guides;
    this.#matchups = matchups;
    this.#dynamic = dynamic;
    this.#clock = clock;
    this.#loads = new MatchLoads(clock);
  }

  /** Loads that are under way still end, in the record that they were given. */
  reset(): void {
    // Has to come before the replacement, after which this class has no way to reach the old
    // match's repeats.
    this.#loads.repeats[Symbol.dispose]();
    this.#loads = new MatchLoads(this.#clock);
    this.#dynamic.endMatch();
    this.#guides.reset();
    this.#matchups.reset();
  }

  /** For a player whose profile has changed. */
  forgetLateAnswers(): void {
    this.#dynamic.forgetLateAnswers();
  }

  /** What did not come, without waiting any longer. */
  repeatFailedLoads(): void {
    this.#loads.repeats.runNow();
  }

  /**
   * Ends the repeats and the waiting requests like `reset`, but prepares nothing for a next match.
   */
  [Symbol.dispose](): void {
    this.#loads.repeats[Symbol.dispose]();
    this.#dynamic.endMatch();
  }

  /**
   * The subject holds the Riot ID, so changes reported for one player are joined while another
   * player gets a separate question. The name is that of the call, but region and role are read
   * when the question's turn comes, so a role changed in the meantime is the one asked about.
   */
  loadObservableSummonerDynamicData(
    state: LcState,
    changes: ObservedPlayerChanges,
    onLoaded: OnLoaded,
  ): void {
    const { riotId } = state.player;
    // Nobody to ask about: `onLoaded` is not called and no repeat is planned. The other early
    // returns of the load methods work the same way.
    if (!riotId) return logger.error("can't load observable summoner dynamic data, riotId is not defined");
    const { gameName, tagLine } = parseUserRiotId(riotId);
    if (!gameName)
      return logger.error("can't load observable summoner dynamic data, gameName or tagLine is not defined", {
        riotId,
      });
    const subject = `observed ${riotId}`;
    const { repeats, observed } = this.#loads;

    this.#ask(
      observed,
      subject,
      changes,
      ' Error occurred while try to process observable summoner dynamic data',
      async (wanted) => {
        const { summonerRegion, role } = state.player;
        const metaPickChampionSlug = getMetaChampionByRole(this.#staticData.getStaticData(), role);
        const player = { gameName, tagLine, summonerRegion, role, metaPickChampionSlug };
        // Whatever has failed before may have been about other changes.
        const missing = repeats.has(subject) ? { playerInfoChanged: true, playerRoleChanged: true } : wanted;
        const answer = await this.#dynamic.loadObservableSummonerDynamicData(player, missing);
        // The answer belongs to the role that was asked about, so that one is handed on and not
        // the player's role of now, which may have changed during the wait. An incomplete answer
        // is merged too, and the false from `isWhole` then has it repeated.
        onLoaded(connectObservablePlayerData(state, answer, this.#staticData.getStaticData(), role));
        return isWhole(answer);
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
    // An empty or missing Riot ID falls back to the champion. The team kind is put before this key
    // in the subject, so the same champion on both teams makes two questions.
    const keyOf = ({ riotId, championSlug }: LcTeamMemberRequest) => riotId || championSlug;
    // Members with neither Riot ID nor champion are dropped before the numbering. If the first of
    // three is unknown, the other two get the indexes 0 and 1.
    for (const [index, request] of members.filter(keyOf).entries()) {
      this.#ask(
        this.#loads.members,
        `${request.teamKind} ${keyOf(request)}`,
        request,
        'Error occurred while try to process teams summoners dynamic data',
        async (member) => {
          // Checked when the question's turn comes, not at the call. For a member who has gone
          // nothing is sent, and true keeps the question from being repeated.
          if (!isStillThere(state, member)) return true;
          const answer = await this.#dynamic.loadTeamSummonerDynamicData(member, queue, index);
          onLoaded(connectPlayersDynamicData(state, queue, member, answer));
          return isWhole(answer);
        },
      );
    }
  }

  loadAramDynamicData(state: LcState, cache: AramCache, slugs: readonly string[], onLoaded: OnLoaded): void {
    const failure = 'Error occurred while try to process aram dynamic data';
    const { aram, repeats } = this.#loads;
    for (const [index, slug] of slugs.entries()) {
      const subject = `aram ${slug}`;
      this.#ask(aram, subject, slug, failure, async () => {
        // The cache alone does not decide: a slug that is due for a repeat gets its request even
        // if the cache already has an entry for it.
        if (cache.has(slug) && !repeats.has(subject)) return true;
        const answer = await this.#dynamic.loadAramDynamicData(slug, index);
        onLoaded(connectAramDynamicData(state, cache, slug, answer));
        return isWhole(answer);
      });
    }
  }

  loadObservableSummonerStaticData(state: LcState, onLoaded: OnLoaded): void {
    // `player` is held as an object so that `isCurrent` below sees the champion of the moment.
    // This relies on the record being changed in place: if `state.player` were replaced, the check
    // would go on reading the old object.
    const { player, queueType } = state;
    const { championSlug, riotId } = player;
    if (!championSlug)
      return logger.warn("Can't fetch observable summoner static data: player champion slug is empty", {
        riotId,
      });
    this.#attempt(
      `guide ${championSlug}`,
      'Error occurred while try to process observable summoner champion static data',
      async () => {
        // The guide of a later champion may come first, out of the cache.
        const isCurrent = () => player.championSlug === championSlug;
        // Matters for a repeat, which may start after the champion has changed. True ends the
        // repeats of the old guide.
        if (!isCurrent()) return true;
        const answer = await this.#guides.ensureDataLoaded({ championSlug, queueType });
        // If the player goes from one champion to another during the wait, the first one's guide
        // is not merged and `onLoaded` gets null. The load still counts as done, so the old guide
        // is not repeated.
        onLoaded(isCurrent() ? connectObservableSummonerStaticData(state, answer) : null);
        return !isCurrent() || isWhole(answer);
      },
    );
  }

  loadTeamsSummonersStaticData(state: LcState, matchups: readonly LcLineMatchup[], onLoaded: OnLoaded): void {
    const { matchupsUnderWay, repeats } = this.#loads;
    for (const [index, matchup] of matchups.entries()) {
      const { champion, enemyChampion } = matchup;
      const subject = `matchup ${champion} ${enemyChampion}`;
      // A pair is asked for again and again until it has arrived.
      if (matchupsUnderWay.has(subject)) continue;
      // Entered before the request, since the next call may come before the answer. After a
      // failure the entry stays, and the pair is left to the repeat.
      matchupsUnderWay.add(subject);
      this.#attempt(subject, 'Error occurred while try to process teams summoners static data', async () => {
        // Evaluated anew before the request, after it and before the merge. The champion must
        // still be the one asked about, and the pair must not be among the matchups yet, unless it
        // is due for a repeat and what is there may be incomplete.
        const isWanted = () =>
          state.player.championSlug === champion &&
          (repeats.has(subject) || !isMatchupExist(state.player.playingAgainst, matchup));
        const answer = isWanted() ? await this.#matchups.ensureDataLoaded({ index, enemyChampion }) : null;
        // A pair that is no longer wanted does not count as missing. It leaves the set and is not
        // repeated, so a player who returns to this champion can ask for it again.
        const isMissing = isWanted() && !isWhole(answer);
        if (!isMissing) matchupsUnderWay.delete(subject);
        onLoaded(isWanted() ? connectPlayersStaticData(state, matchup, answer) : null);
        return !isMissing;
      });
    }
  }

  loadArenaChampionsList(state: LcState, onLoaded: OnLoaded): void {
    // The query takes no variables, so one answer serves until the reset. As long as none has
    // come, a later call may ask again once the request under way has ended.
    if (this.#loads.answeredFields.has('arenaChampionsList')) return;
    this.#fill(state, 'arenaChampionsList', onLoaded, {
      load: () => this.#dynamic.loadArenaChampionsList(),
      valueOf: (answer) => answer?.lol?.arenaChampionsList?.items ?? null,
    });
  }

  loadArenaTopSynergies(state: LcState, onLoaded: OnLoaded): void {
    if (this.#loads.answeredFields.has('arenaTopSynergies')) return;
    this.#fill(state, 'arenaTopSynergies', onLoaded, {
      load: () => this.#dynamic.loadArenaTopSynergies(),
      valueOf: (answer) => answer?.lol?.arenaSynergiesList?.items ?? null,
    });
  }

  loadArenaAllyChampionSynergies(state: LcState, onLoaded: OnLoaded): void {
    const loads = this.#loads;
    // Takes the first ally with a Riot ID other than the player's. If there is none yet, the value
    // stays undefined and the next call looks again.
    loads.allyRiotId ??= state.alliesTeam
      .map(({ summoner }) => summoner?.riotId)
      .find((riotId) => riotId && riotId !== state.player.riotId);
    const slugOfAlly = () => getTeamMemberByRiotId(state.alliesTeam, loads.allyRiotId)?.champion?.slug;
    const slug = slugOfAlly();
    if (!slug || slug === loads.allyChampionSlug) return;
    this.#fill(state, 'arenaAllyChampionSynergies', onLoaded, {
      isWanted: () => slug === slugOfAlly(),
      load: () => {
        // Noted here and not before `#fill`, which returns early while the field is busy: a slug
        // noted by such a call would count as asked about without a request.
        loads.allyChampionSlug = slug;
        return this.#dynamic.loadArenaAllyChampionSynergies(slug);
      },
      valueOf: (answer) => answer?.lol?.champion?.arenaSynergies?.items ?? null,
      // Say the ally swaps champion A for B while the request for A is out. Calls for B end at the
      // busy field, so this starts the load for B. The slug is cleared because A's answer was
      // dropped: if the ally had no champion now and later returned to A, A would otherwise pass
      // for already asked about.
      renew: () => {
        loads.allyChampionSlug = undefined;
        this.loadArenaAllyChampionSynergies(state, onLoaded);
      },
    });
  }

  /** Once for each champion, queue and rank; after a failure only the clock asks again. */
  loadMatchupInsights(state: LcState, onLoaded: OnLoaded): void {
    const variables = insightsVariablesOf(state);
    // Equal variables give equal text, as `insightsVariablesOf` builds them in a fixed order.
    // Without a champion the text is "null", which matches no stored key, so an answer that
    // arrives then is dropped.
    const key = JSON.stringify(variables);
    if (!variables || key === this.#loads.insightsKey) return;
    this.#fill(state, 'matchupInsights', onLoaded, {
      isWanted: () => key === JSON.stringify(insightsVariablesOf(state)),
      load: () => {
        this.#loads.insightsKey = key;
        return this.#dynamic.loadMatchupInsights(variables);
      },
      valueOf: (answer) => answer?.lol?.champion?.matchupInsights ?? null,
      renew: () => {
        this.#loads.insightsKey = undefined;
        this.loadMatchupInsights(state, onLoaded);
      },
    });
  }

  /** What still waits when the match is over is not asked any more. */
  #ask<Question>(
    questions: Questions<Question>,
    subject: string,
    question: Question,
    failure: string,
    load: (question: Question) => Promise<boolean>,
  ): void {
    const loads = this.#loads;
    questions.add(subject, question, async (joined) => {
      // Repeats the joined question, not just the one of this call, so that what other callers
      // added is asked for again too.
      const again = () => this.#ask(questions, subject, joined, failure, load);
      if (loads === this.#loads) await this.#run(subject, failure, () => load(joined), again);
    });
  }

  #attempt(subject: string, failure: string, load: Load): void {
    void this.#run(subject, failure, load, () => this.#attempt(subject, failure, load));
  }

  /**
   * Does nothing while a load of that field is under way. An answer that is no longer wanted, since the player has
   * changed the champion, is dropped for that of a new load.
   */
  #fill<Field extends LoadedField, Answer extends object>(
    state: LcState,
    field: Field,
    onLoaded: OnLoaded,
    how: FieldLoad<Answer, LcState[Field]>,
    known: Answer | null = null,
  ): void {
    // Survives into the repeat through `again`. If the first answer was incomplete and the repeat
    // brings null, the field is filled from the first answer once more instead of falling back to
    // null.
    let answer = known;
    const loads = this.#loads;
    const { busyFields } = loads;
    if (busyFields.has(field)) return;
    busyFields.add(field);
    const fill = async () => {
      // The field is freed before the check below, because `renew` leads back into `#fill` and
      // would be turned away by this load's own entry.
      answer = (await how.load().finally(() => busyFields.delete(field))) ?? known;
      // True, although nothing was stored: the old question must not be repeated. After a reset,
      // no new load is started for the old record either.
      if (how.isWanted?.() === false) {
        if (loads === this.#loads) how.renew?.();
        return true;
      }
      state[field] = how.valueOf(answer);
      if (answer) loads.answeredFields.add(field);
      onLoaded(state);
      return isWhole(answer);
    };
    const again = () => this.#fill(state, field, onLoaded, how, answer);
    void this.#run(field, `Error occurred while try to load ${field}`, fill, again);
  }

  async #run(subject: string, failure: string, load: Load, again: () => void): Promise<void> {
    // Read once, so that `hold` and `settle` reach the same object even if a reset comes during
    // the load.
    const { repeats } = this.#loads;
    repeats.hold(subject);
    // Merging and `onLoaded` happen inside the load, so an error thrown there also ends here and
    // leads to a repeat. Loads have to be async functions: a plain function that throws before it
    // returns a promise would get past this catch.
    const isLoaded = await load().catch((error: unknown) => {
      logger.error(failure, error);
      return false;
    });
    repeats.settle(subject, isLoaded, again);
  }
}

/**
 * Gives null without a champion or for a queue that has no insights. The rank is reduced to its
 * filter value, so two ranks with the same filter lead to one request.
 */
function insightsVariablesOf({ player, queueType }: LcState) {
  const { championSlug: slug, queueRank } = player;
  if (!slug || !hasMatchupInsights(queueType)) return null;
  return { slug, rank: pickChampionsFilterValueBasedOnRank(queueRank), queue: validateQueue(queueType) };
}

/** A hidden player is known by his champion, and may have taken another one since. */
function isStillThere(state: LcState, { teamKind, riotId, championSlug }: LcTeamMemberRequest): boolean {
  // The champion is looked up when the Riot ID finds nobody, so a named member also counts as
  // present if just the champion is found.
  const team = teamOf(state, teamKind);
  return !!(getTeamMemberByRiotId(team, riotId) ?? getTeamMemberByChampionSlug(team, championSlug));
}
