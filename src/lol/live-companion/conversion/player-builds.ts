/*
 * Fetches champion builds and writes them into the session's state, for the champion being played
 * and for the quick-play slots. Both paths check after waiting that the answer is still wanted,
 * schedule another try when it is not whole, and publish the state themselves, since the pass that
 * began the request may be long over. Requests for the player's champion are tracked in the
 * session's `buildsUnderWay`, those for slots by the identity of the slots array.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { published } from '@corvantile/framework/bridge/published';
import type { QuickPlayChampionSlot } from '@corvantile/game-lol/client/payloads';
import { isAram, isArena, isNexusBlitz } from '@corvantile/game-lol/client/queues';
import { roleOfSlot } from '@corvantile/game-lol/client/roles';
import type { LcState, LcQuickPlaySlot } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcBuildsGroup, LcChampionBuildsForAllRoles } from '@corvantile/game-lol/rules/builds/lc-builds';
import { isQueueSupportQuickPlay } from '@corvantile/game-lol/rules/match/queues';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { ChampionBuilds } from '../builds/champion-builds-service';
import { isSameSlug } from './member-lookups';
import type { LcSession } from './session';
import type { LcSources } from './sources';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

type Sources = Pick<LcSources, 'builds' | 'staticData'>;
type BuildsById = Map<number, ChampionBuilds>;

/** Keeps the builds of the player's champion, and of the quick-play slots, in the state. */
export class PlayerBuilds {
  readonly #sources: Sources;
  readonly #publish: (state: LcState) => void;

  constructor(sources: Sources, publish: (state: LcState) => void) {
    this.#sources = sources;
    this.#publish = publish;
  }

  /** Missing builds are asked for by every pass, and by the clock when the client has nothing more to say. */
  async processBuilds(session: LcSession): Promise<void> {
    const { state, flags } = session;
    const { player } = state;
    const slug = player.championSlug;
    if (!slug || (player.defaultBuilds && player.buildOptions)) return;
    // In these queues the slots may already hold the builds, and copying them saves a request. If
    // no slot fits, the builds are loaded as for any other queue.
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
    // One request per slug at a time. A second caller may simply leave, because the first one's
    // answer goes to whatever state the session has when it arrives.
    if (buildsUnderWay.has(slug)) return;
    buildsUnderWay.add(slug);
    const builds = await this.#sources.builds.getBuildsBySlug(slug).finally(() => {
      buildsUnderWay.delete(slug);
      // The player may have moved on meanwhile. If he went from one champion to another and the
      // first answer arrives while the second is under way, the second slug is still in the set
      // and the loading mark stays on.
      player.buildLoading = buildsUnderWay.has(player.championSlug ?? '');
    });
    // An answer for a finished session or for a champion no longer played is dropped, and no
    // further try is scheduled for it.
    if (session.isOver || !isSameSlug(slug, player.championSlug)) return;
    // A partial answer is still used below; the later try only completes it.
    if (!builds?.isWhole)
      session.playerBuildsAgain.later(() => {
        if (slug === player.championSlug) void this.#load(session, slug);
      });
    const group = builds && groupOfQueue(builds, state.queueType);
    const { buildOptions: known } = player;
    // Builds that are already shown are neither replaced by a failed try nor published again when
    // equal. With none shown, even a failure is published, so that the end of loading becomes
    // known.
    if (known && (!group || isDeepEqual(group.buildOptions, known))) return;
    if (group) Object.assign(player, unchanging(group));
    this.#publish(session.state);
  }

  async processQuickPlay(session: LcSession, slots: QuickPlayChampionSlot[] | null): Promise<void> {
    // Compared by content, so an equal list in a new array starts nothing. Null leaves the earlier
    // slots as they are.
    if (!slots || isDeepEqual(slots, session.prevQuickPlayChampionsSlots)) return;
    // Set before any waiting: `#loadSlots` later compares this very array to learn whether newer
    // slots have replaced its own.
    session.prevQuickPlayChampionsSlots = slots;
    session.slotBuildsAgain.reset();
    await this.#loadSlots(session, slots, new Map());
  }

  /** What is `known` of the champions stays, and only the rest is asked for. */
  async #loadSlots(session: LcSession, slots: QuickPlayChampionSlot[], known: BuildsById): Promise<void> {
    const { state } = session;
    await this.#sources.staticData.ensureChampions();
    // The builds themselves arrive through `known`, which each call fills; the results tell only
    // whether a slot is finished.
    const isLoaded = await Promise.all(slots.map(({ championId }) => this.#loadSlot(championId, known)));
    if (session.isOver || session.prevQuickPlayChampionsSlots !== slots) return;
    // The next try gets the same map, so champions whose builds are whole are not asked for again.
    if (isLoaded.includes(false)) session.slotBuildsAgain.later(() => this.#loadSlots(session, slots, known));
    // Slots without builds are left out, so the state may hold fewer slots than the client sent:
    // with two slots and one failed request, one is shown until a later try succeeds.
    const converted = slots.map((slot) => convertSlot(slot, known)).filter(isDef);
    if (isDeepEqual(converted, state.quickPlayChampionsSlots)) return;
    state.quickPlayChampionsSlots = converted;
    this.#publish(state);
  }

  /** False when there is more to come. */
  async #loadSlot(championId: number, known: BuildsById): Promise<boolean> {
    if (known.get(championId)?.isWhole) return true;
    const champions = this.#sources.staticData.getChampionsByIdDict();
    const slug = champions?.[championId]?.slug;
    if (!slug) {
      logger.warn('champion not found', { championId });
      // Content that has come without it will not get it.
      return !!champions;
    }
    const builds = await this.#sources.builds.getBuildsBySlug(slug);
    // A failed request leaves the partial builds of an earlier try in place.
    if (builds) known.set(championId, builds);
    return !!builds?.isWhole;
  }
}

function convertSlot(slot: QuickPlayChampionSlot, known: BuildsById): LcQuickPlaySlot | null {
  const { championId } = slot;
  const builds = known.get(championId);
  // The role comes from the slot, the builds from the Summoner's Rift group whatever the queue.
  return builds ? { championId, role: roleOfSlot(slot), ...unchanging(builds.summonersRiftBuilds) } : null;
}

function setOneOfQuickPlayBuildsAsActive({ player, quickPlayChampionsSlots: slots }: LcState): void {
  // Both early exits leave the player's builds untouched, which sends `processBuilds` on to load
  // them.
  if (!slots?.length) return logger.error('quickPlayChampionsSlots is empty');
  const slot = slots.find(({ championId }) => championId === player.championId);
  if (!slot) return logger.error(`Can't find quick play builds for champion id: ${player.championId}`);
  player.defaultBuilds = slot.defaultBuilds;
  player.buildOptions = slot.buildOptions;
}

/**
 * A queue that is none of the special modes, null included, gets the Summoner's Rift builds.
 */
function groupOfQueue(builds: LcChampionBuildsForAllRoles, queue: GameQueueType | null): LcBuildsGroup {
  if (isAram(queue)) return builds.aramBuilds;
  if (isNexusBlitz(queue)) return builds.nexusBlitzBuilds;
  return isArena(queue) ? builds.arenaBuilds : builds.summonersRiftBuilds;
}

/** Builds are the bulk of the state, which is copied and sent dozens of times in a champion select. */
function unchanging({ defaultBuilds, buildOptions }: LcBuildsGroup): LcBuildsGroup {
  return { defaultBuilds: published(defaultBuilds), buildOptions: published(buildOptions) };
}
