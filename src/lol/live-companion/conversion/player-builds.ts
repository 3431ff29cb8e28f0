import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { published } from '@corvantile/framework/bridge/published';
import type { Timers } from '@corvantile/framework/time/waits';
import type { QuickPlayChampionSlot } from '@corvantile/game-lol/client/payloads';
import { isAram, isArena, isNexusBlitz } from '@corvantile/game-lol/client/queues';
import { roleOfSlot } from '@corvantile/game-lol/client/roles';
import type { LcState, LcQuickPlaySlot } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcBuildsGroup, LcChampionBuildsForAllRoles } from '@corvantile/game-lol/rules/builds/lc-builds';
import { isQueueSupportQuickPlay } from '@corvantile/game-lol/rules/match/queues';
import { getLogger, LolLoggingCategory } from '../../logging';
import { isSameSlug } from './member-lookups';
import type { LcSession } from './session';
import type { LcSources } from './sources';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

type Sources = Pick<LcSources, 'builds' | 'staticData'>;

/** Keeps the builds of the player's champion, and of the quick-play slots, in the state. */
export class PlayerBuilds {
  readonly #sources: Sources;
  readonly #clock: Timers;
  readonly #publish: (state: LcState) => void;

  constructor(sources: Sources, clock: Timers, publish: (state: LcState) => void) {
    this.#sources = sources;
    this.#clock = clock;
    this.#publish = publish;
  }

  /** Missing builds are asked for by every pass, and by the clock when the client has nothing more to say. */
  async processBuilds(session: LcSession): Promise<void> {
    const { state, flags } = session;
    const { player } = state;
    const slug = player.championSlug;
    if (!slug || (player.defaultBuilds && player.buildOptions)) return;
    if (isQueueSupportQuickPlay(state.queueType) && flags.has('playerChampionChanged')) {
      setOneOfQuickPlayBuildsAsActive(state);
      if (player.buildOptions) return;
    }

    player.buildLoading = true;
    await this.#load(session, slug);
  }

  /** The answers are the largest of a champion select, and passes come every few seconds. */
  async #load(session: LcSession, slug: string): Promise<void> {
    const { state, buildsUnderWay } = session;
    const { player } = state;
    if (buildsUnderWay.has(slug)) return;
    buildsUnderWay.add(slug);
    const builds = await this.#sources.builds.getBuildsBySlug(slug).finally(() => {
      buildsUnderWay.delete(slug);
      player.buildLoading = buildsUnderWay.has(player.championSlug ?? '');
    });
    if (session.isOver || !isSameSlug(slug, player.championSlug)) return;
    if (!builds?.isWhole)
      session.repeatBuilds(this.#clock, () => {
        if (slug === player.championSlug) void this.#load(session, slug);
      });
    const group = builds && groupOfQueue(builds, state.queueType);
    const { buildOptions: known } = player;
    if (known && (!group || isDeepEqual(group.buildOptions, known))) return;
    if (group) Object.assign(player, unchanging(group));
    this.#publish(session.state);
  }

  async processQuickPlay(session: LcSession, slots: QuickPlayChampionSlot[] | null): Promise<void> {
    if (!slots || isDeepEqual(slots, session.prevQuickPlayChampionsSlots)) return;
    session.prevQuickPlayChampionsSlots = slots;
    await this.#sources.staticData.ensureChampions();
    const converted = await Promise.all(slots.map((slot) => this.#convertSlot(slot)));
    if (session.isOver || session.prevQuickPlayChampionsSlots !== slots) return;
    session.state.quickPlayChampionsSlots = converted.filter(isDef);
    this.#publish(session.state);
  }

  async #convertSlot(slot: QuickPlayChampionSlot): Promise<LcQuickPlaySlot | null> {
    const { championId } = slot;
    const slug = this.#sources.staticData.getChampionsByIdDict()?.[championId]?.slug;
    if (!slug) {
      logger.warn('champion not found', { championId });
      return null;
    }
    const builds = await this.#sources.builds.getBuildsBySlug(slug);
    return builds && { championId, role: roleOfSlot(slot), ...unchanging(builds.summonersRiftBuilds) };
  }
}

function setOneOfQuickPlayBuildsAsActive({ player, quickPlayChampionsSlots: slots }: LcState): void {
  if (!slots?.length) return logger.error('quickPlayChampionsSlots is empty');
  const slot = slots.find(({ championId }) => championId === player.championId);
  if (!slot) return logger.error(`Can't find quick play builds for champion id: ${player.championId}`);
  player.defaultBuilds = slot.defaultBuilds;
  player.buildOptions = slot.buildOptions;
}

function groupOfQueue(builds: LcChampionBuildsForAllRoles, queue: GameQueueType | null): LcBuildsGroup {
  if (isAram(queue)) return builds.aramBuilds;
  if (isNexusBlitz(queue)) return builds.nexusBlitzBuilds;
  return isArena(queue) ? builds.arenaBuilds : builds.summonersRiftBuilds;
}

/** Builds are the bulk of the state, which is copied and sent dozens of times in a champion select. */
function unchanging({ defaultBuilds, buildOptions }: LcBuildsGroup): LcBuildsGroup {
  return { defaultBuilds: published(defaultBuilds), buildOptions: published(buildOptions) };
}
