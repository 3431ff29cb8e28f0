import { FirestoreDocStatus } from '@corvantile/common/services/document-store-service/document-store-service.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { TimeoutError, withTimeLimit } from '@corvantile/framework/time/waits';
import { isGameStared, type LcuState, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import { isSupportedLOLQueue } from '@corvantile/game-lol/client/queues';
import { LolEventBusKeys, type LolProfileUpdate } from '@corvantile/game-lol/events';
import type { LcImportStatus } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { isNextFlowPhaseAllowed, isNonePhase } from '@corvantile/game-lol/live-companion/steps';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { LCStep } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../logging';
import { ConversionPass } from './conversion/conversion-pass';
import { processGameInfo, shouldResetState } from './conversion/game-info';
import { guessRoles } from './conversion/guess-roles';
import { applyRoleChoices, recordRoleSwap, type RoleSwap } from './conversion/role-swaps';
import { LcSession } from './conversion/session';
import type { LcSources } from './conversion/sources';
import { connectSummonerSpellIds } from './conversion/team-members';
import type { LcStateChange, LolLiveCompanionService } from './live-companion-service.types';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

/** How long the teams of a running game are held back for the sake of their summoner spells. */
export const SPELLS_WAIT_MS = 2000;

/** Owns the live companion's state: converts each client state into it, one at a time, and publishes every change. */
export class LolLiveCompanionServiceImpl implements LolLiveCompanionService, Disposable {
  readonly #bus: BaseEventBus;
  readonly #clock: Clock;
  readonly #sources: LcSources;
  readonly #pass: ConversionPass;
  readonly #jobs = new SerialQueue();
  #session: LcSession;
  /** The match whose end the windows show. */
  #endedMatchId: number | null = null;
  #content: object | undefined;

  constructor(bus: BaseEventBus, clock: Clock, sources: LcSources) {
    this.#bus = bus;
    this.#clock = clock;
    this.#sources = sources;
    this.#session = new LcSession(clock);
    this.#pass = new ConversionPass(sources, (state) => {
      // What arrives after a match must not empty its last picture.
      if (state === this.#session.state) this.#emitState();
    });
  }

  getState(): LcState {
    return deepCopy(this.#session.state);
  }

  viewState(): Readonly<LcState> {
    return this.#session.state;
  }

  applyChange(change: LcStateChange): void {
    if (change(this.#session.state)) this.#emitState();
  }

  processInGameBuildImport(status: LcImportStatus): void {
    this.#session.state.player.importedBuild = { ...status };
    this.#emitState();
  }

  processState(clientState: LcuState): void {
    // Roles and spell ids are written into it, and the caller hands the same record to others.
    const own = deepCopy(clientState);
    void this.#jobs.add(() => this.#stateWorker(own));
  }

  readonly changeSummonerRole = (swap: RoleSwap): void => {
    if (recordRoleSwap(this.#session, swap)) this.#convertAgain();
  };

  readonly onSummonerProfileUpdate = ({ riotId, region, status }: LolProfileUpdate): void => {
    if (status === FirestoreDocStatus.Error) return logger.error('profile update error', { riotId, status });
    this.#session.isProfileUpdated.add(riotId);
    if (status === FirestoreDocStatus.Updated) this.#pass.reloadProfile(this.#session, riotId, region);
  };

  /** Comes whenever somebody asks for the content. A new one may know the teams' champions, and has other tiers. */
  readonly onStaticData = (content: object): void => {
    if (content === this.#content) return;
    this.#content = content;
    this.#session.flags.add('playerInfoChanged').add('playerRoleChanged');
    this.#convertAgain();
    this.#sources.loader.repeatFailedLoads();
  };

  readonly onSummonerSpells = (): void => {
    this.#session.areSpellsLate = false;
    this.#convertAgain();
  };

  /** The windows keep what they show of a match's end. Anything before has ended with the client. */
  loseClient(): void {
    const { lcStep } = this.#session.state;
    this.reset();
    if (lcStep !== LCStep.HOME && lcStep !== LCStep.POST_GAME) this.#emitState();
  }

  /** Publishes nothing. */
  reset(): void {
    this.#beginSession();
    this.#sources.staticData.reset();
    logger.info('LC STATE: state reset');
  }

  [Symbol.dispose](): void {
    this.#session.end();
  }

  #beginSession(): void {
    this.#session.end();
    this.#session = new LcSession(this.#clock);
    this.#sources.loader.reset();
    this.#sources.builds.endMatch();
  }

  /** The client state is looked up at the job's turn, so that an older one never follows a newer. */
  #convertAgain(): void {
    void this.#jobs.add(() => this.#session.received && this.#stateWorker(this.#session.received));
  }

  async #stateWorker(received: LcuState): Promise<void> {
    const summary = `${received.queueType ?? '---'}, ${received.flowPhase ?? '---'}`;
    logger.info(`LC STATE: lcuData summary: ${summary}`, summarizeState(received));
    if (isGameStared(received)) await this.#ensureSummonerSpells(received);
    // Somebody has left champion select. The next one is another match, with other players, roles and picks.
    if (!isNextFlowPhaseAllowed(this.#session.state.lcStep, received.flowPhase)) this.#beginSession();

    const session = this.#session;
    const { state, roleChoices } = session;
    const client = deepCopy(received);
    guessRoles(client, this.#sources.staticData.getStaticData(), state.player, new Map(roleChoices));
    for (const team of [client.allies, client.enemies]) applyRoleChoices(team, roleChoices);
    session.prevFlowPhase = session.lcuData?.flowPhase ?? null;
    session.received = received;
    session.lcuData = client;
    processGameInfo(session, client);

    if (shouldResetState(session, client)) {
      try {
        this.#emitLastPicture(session);
      } finally {
        // One listener's failure must not carry this match over into the next.
        this.reset();
      }
    } else {
      if (isSupportedLOLQueue(client.queueInfo)) this.#convert(session, client);
      if (session.flags.size > 0) this.#finishProcessing(session);
    }
    const { queueType, gamePhase, player } = this.#session.state;
    logger.info(
      `LC STATE: lc state summary: ${queueType ?? '---'}, ${gamePhase}, ${player.championSlug ?? '---'}`,
    );
  }

  /** A backend that is slow holds up one job of a match; the spells are then filled in when they come. */
  async #ensureSummonerSpells(client: LcuState): Promise<void> {
    const [session, { spells }] = [this.#session, this.#sources];
    if (session.areSpellsLate) return;
    try {
      await withTimeLimit(this.#clock, SPELLS_WAIT_MS, spells.fetchSummonerSpells());
      connectSummonerSpellIds([...client.allies, ...client.enemies], spells.getSummonerSpellsBySlug());
    } catch (error) {
      logger.warn('LC STATE: going on without the summoner spells', getErrorMessage(error));
      // After any other failure the same would fail again, and again.
      session.areSpellsLate = error instanceof TimeoutError;
    }
  }

  #convert(session: LcSession, client: LcuState): void {
    const { staticData } = this.#sources;
    const isSelectBeginning =
      client.flowPhase === Phase.ChampSelect && session.prevFlowPhase !== Phase.ChampSelect;
    if (isSelectBeginning) staticData.forgetOldLoads();
    if (isSelectBeginning || (!session.hasAskedForContent && !isNonePhase(client.flowPhase))) {
      session.hasAskedForContent = true;
      void staticData.ensureStaticData();
    }
    this.#pass.processLolLcState(session);
  }

  #finishProcessing(session: LcSession): void {
    this.#emitState();
    session.flags.clear();
    session.teamMembersSummonersToLoad.clear();
  }

  /** Arena's match is forgotten before its end screen, and the client repeats that one. */
  #emitLastPicture({ state: { lcStep, matchId } }: LcSession): void {
    const isEnd = lcStep === LCStep.POST_GAME;
    if (isEnd && matchId && matchId === this.#endedMatchId) return;
    this.#endedMatchId = isEnd ? matchId : null;
    this.#emitState();
  }

  #emitState(): void {
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_LC_STATE_CHANGED, this.getState());
  }
}
