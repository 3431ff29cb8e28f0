/*
 * Turns a champion-select session into the next `LcuState`. A session must first pass `counts`;
 * then the teams are evened out for queues that list them differently, and picks and bans are
 * matched to members by their cell. The result is built on a copy, so the given state stays as it
 * was, and `nameMembers` completes it last.
 */
import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { ChampSelectSessionActionType } from '@corvantile/game-lol/client/champ-select';
import type { LcuState, LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import type {
  LcuChampSelectAction,
  LcuChampSelectMember,
  LcuChampSelectSession,
} from '@corvantile/game-lol/client/payloads';
import { isArena } from '@corvantile/game-lol/client/queues';
import { mapGamePhase, mapTeamOnChampSelectPhase } from '@corvantile/game-lol/client/teams';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import { nameMembers, type PlayerNames } from './player-names';

const logger = getLogger(LolLoggingCategory.LcuStateService);

/** In blind pick and ARAM the session has no enemy team, though the match has. */
const PLACEHOLDER_ENEMY: LcuChampSelectMember = {
  spell1Id: 0,
  spell2Id: 0,
  assignedPosition: null,
  cellId: 0,
  championId: 0,
  championPickIntent: 0,
  summonerId: 0,
};

/** The state after a champion-select session: the given one itself when the session does not count. */
export async function processChampionSelectSession(
  state: LcuState,
  session: LcuChampSelectSession,
  names: PlayerNames,
): Promise<LcuState> {
  if (!counts(state, session)) return state;
  const { actions, benchChampions } = session;
  const { myTeam, theirTeam } = teamsOf(state, session);
  const bans = actions.filter(({ type }) => type === ChampSelectSessionActionType.BAN);
  const picks = actions.filter(({ type }) => type === ChampSelectSessionActionType.PICK);
  const picksOf = (isAlly: boolean) => picks.filter(({ isAllyAction }) => isAllyAction === isAlly);
  // In Clash, more bans follow the first picks. The client lists all from the start, in their order.
  const turn = actions.find((action) => !action.completed && [...bans, ...picks].includes(action));
  // The first open ban or pick decides. With all bans done and a pick open this is false; in Clash
  // it turns true again when the later bans are due. Once nothing is open, `turn` is undefined and
  // this is false.
  const isBanning = turn?.type === ChampSelectSessionActionType.BAN;

  const next: LcuState = {
    ...deepCopy(state),
    allies: connectTeamMatesData(state.queueType, myTeam, picksOf(true)),
    enemies: connectTeamMatesData(state.queueType, theirTeam, picksOf(false)),
    bans: { allies: bannedBy(myTeam, bans), enemies: bannedBy(theirTeam, bans) },
    phase: mapGamePhase(!isBanning, session.phase),
    flowPhase: LcuFlowSessionPhase.ChampSelect,
  };
  // The copy still holds the earlier bench, so it has to be deleted when the session has none. An
  // empty bench is kept as an empty list.
  if (benchChampions) next.benchChampions = [...benchChampions];
  else delete next.benchChampions;
  return nameMembers(next, names);
}

/** Arena's client lists everybody in the user's team, and leaves out who the strangers are. */
function teamsOf({ queueType }: LcuState, { myTeam, theirTeam }: LcuChampSelectSession) {
  if (isArena(queueType)) return { myTeam: myTeam.filter(({ summonerId }) => summonerId !== 0), theirTeam };
  // One placeholder for each ally, so five allies face five unknown enemies.
  return { myTeam, theirTeam: theirTeam.length > 0 ? theirTeam : myTeam.map(() => PLACEHOLDER_ENEMY) };
}

/**
 * `isGameSupported` comes from `processFlowSession`, so the gameflow session of the queue has to
 * be processed first.
 */
function counts({ queueType, isGameSupported, phase }: LcuState, session: LcuChampSelectSession): boolean {
  if (!session.phase) {
    logger.warn('Empty phase', session);
    return false;
  }
  if (!isGameSupported) {
    logger.warn('Champion select session', { queueType, isGameSupported });
    return false;
  }
  const { CHOOSE_LOADOUT, LOADING_SCREEN, LIVE } = LiveCompanionGamePhase;
  // Once the game is starting, the teams are final, while the client goes on sending the session.
  return phase !== CHOOSE_LOADOUT && phase !== LOADING_SCREEN && phase !== LIVE;
}

function bannedBy(team: readonly LcuChampSelectMember[], bans: readonly LcuChampSelectAction[]): number[] {
  // A ban counts only once completed, so a champion merely hovered is left out, as is a completed
  // ban without a champion, which has the id 0. The order of the actions is kept.
  return bans
    .filter(({ completed, championId }) => completed && championId !== 0)
    .filter(({ actorCellId }) => team.some(({ cellId }) => cellId === actorCellId))
    .map(({ championId }) => championId);
}

function connectTeamMatesData(
  queueType: GameQueueType | null,
  team: readonly LcuChampSelectMember[],
  pickActions: readonly LcuChampSelectAction[],
): LcuTeamMember[] {
  return team.map((member, index) => {
    // A member without a pick action is neither picking nor locked. One whose turn is running has
    // `picking` set, and `championLocked` follows when the action is completed.
    const pick = pickActions.find(({ actorCellId }) => actorCellId === member.cellId);
    return {
      ...mapTeamOnChampSelectPhase(queueType, member, index),
      championLocked: pick?.completed ?? false,
      picking: pick?.isInProgress ?? false,
    };
  });
}
