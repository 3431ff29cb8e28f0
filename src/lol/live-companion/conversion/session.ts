import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { dispose } from '@corvantile/framework/disposable';
import { TryAgain } from '@corvantile/framework/time/try-again';
import type { Timers } from '@corvantile/framework/time/waits';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuBans, LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { QuickPlayChampionSlot } from '@corvantile/game-lol/client/payloads';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcTeamMember } from '@corvantile/game-lol/live-companion/lc-team';
import type { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import type { LcTeamMemberRequest } from '../loading/dynamic-data-service';
import type { AramCache } from '../merging/team-members';
import type { LcTeamMemberInfo } from './team-members';

/** What has changed since a client state last led to a publication. The flags also decide what is loaded. */
export type LcStateChangeFlag =
  | 'playerInfoChanged'
  | 'playerChampionChanged'
  | 'playerRoleChanged'
  | 'phaseChanged'
  | 'queueChanged'
  | 'teamMemberPlayerChanged'
  | 'matchupChanged'
  | 'bansChanged'
  | 'benchChampionsChanged';

export type RoleChoice = readonly [riotId: string, role: Rolename];

/**
 * All that the live companion knows about one match. A reset or a dodge replaces the whole session, so whatever
 * arrives late is written into one that nobody reads.
 */
export class LcSession {
  readonly state = deepCopy(INITIAL_LC_STATE);
  readonly flags = new Set<LcStateChangeFlag>();
  isOver = false;

  /** The last client state, with the roles that the client gave. */
  received: LcuState | null = null;
  /** The same with the roles that we and the user have settled, as it was converted. */
  lcuData: LcuState | null = null;
  prevFlowPhase: LcuFlowSessionPhase | null = null;
  /** What the user has put right, in the order in which he did. */
  readonly roleChoices: RoleChoice[] = [];

  // The client's values that the state was last made from
  bans: LcuBans = { allies: [], enemies: [] };
  benchChampions: number[] = [];
  prevQuickPlayChampionsSlots: QuickPlayChampionSlot[] | null = null;

  // Loading
  readonly teamMembersSummonersToLoad = new Map<LcTeamMember, LcTeamMemberRequest>();
  /** Nobody's figures can be asked for without the user's region, which a busy client may tell late. */
  readonly membersBeforeRegion = new Map<LcTeamMember, LcTeamMemberInfo>();
  readonly aramChampions: AramCache = new Map();
  /** The Riot IDs whose profiles the backend has reported as fresh. */
  readonly isProfileUpdated = new Set<string>();
  /** Champion slugs. */
  readonly buildsUnderWay = new Set<string>();
  readonly playerBuildsAgain: TryAgain;
  readonly slotBuildsAgain: TryAgain;
  hasAskedForContent = false;
  areSpellsLate = false;

  constructor(clock: Timers) {
    this.playerBuildsAgain = new TryAgain(clock);
    this.slotBuildsAgain = new TryAgain(clock);
  }

  end(): void {
    this.isOver = true;
    dispose(this.playerBuildsAgain);
    dispose(this.slotBuildsAgain);
  }
}
