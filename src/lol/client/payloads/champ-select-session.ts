/*
 * Turns a champion select session that has passed its schema into the app's own, smaller form.
 * Actions and team members each go through a helper, and the result is built from named fields, so
 * whatever else the client sends is dropped. Words outside the app's enums do not fail the
 * session: an unknown action is left out and an unknown phase is replaced. The functions keep no
 * state, and the flow session reuses the champion selection reader for its own list.
 */
import { isStrEnumValue, validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import {
  ChampSelectSessionActionType,
  LcuChampSelectSessionPhase,
  TeamMatePosition,
} from '@corvantile/game-lol/client/champ-select';
import type {
  LcuChampionSelection,
  LcuChampSelectAction,
  LcuChampSelectMember,
  LcuChampSelectSession,
} from '@corvantile/game-lol/client/payloads';

type RawMember = Omit<LcuChampSelectMember, 'assignedPosition' | 'isHidden'> & {
  assignedPosition?: string;
  nameVisibilityType?: string;
};
type RawAction = Omit<LcuChampSelectAction, 'type'> & { type: string };

/** What `ChampionSelectSessionSchema` lets through. */
export interface RawChampSelectSession {
  /** One list for each turn: its actions happen at the same time. */
  actions: RawAction[][];
  myTeam: RawMember[];
  theirTeam: RawMember[];
  timer: {
    phase?: string;
    adjustedTimeLeftInPhase?: unknown;
    internalNowInEpochMs?: unknown;
    isInfinite?: unknown;
  };
  benchChampions?: { championId: number }[];
  gameId?: unknown;
  isSpectating?: unknown;
}

export function normalizeChampSelectSession({
  timer,
  actions,
  myTeam,
  theirTeam,
  benchChampions,
  gameId,
  isSpectating,
}: RawChampSelectSession): LcuChampSelectSession {
  // Spreading false or undefined adds no key, so a missing bench, a game id of 0 or an
  // isSpectating other than true leaves no trace in the result. An empty bench is still kept as an
  // empty list.
  return {
    actions: actions.flat().flatMap(normalizeAction),
    myTeam: myTeam.map(normalizeMember),
    theirTeam: theirTeam.map(normalizeMember),
    // In a phase that the app does not know, the actions still tell whose turn it is.
    phase:
      validateStrEnumValue(LcuChampSelectSessionPhase, timer.phase) ?? LcuChampSelectSessionPhase.BAN_PICK,
    ...(benchChampions && { benchChampions: benchChampions.map(({ championId }) => championId) }),
    ...(typeof gameId === 'number' && gameId !== 0 && { gameId }),
    ...(isSpectating === true && { isSpectating }),
    ...endOf(timer),
  };
}

/**
 * Adds the time left to the client's own clock: now 1000000 and left 30000 give phaseEndsAt
 * 1030000. An infinite phase, or one without both numbers, gets no key.
 */
function endOf({
  adjustedTimeLeftInPhase: left,
  internalNowInEpochMs: now,
  isInfinite,
}: RawChampSelectSession['timer']): Pick<LcuChampSelectSession, 'phaseEndsAt'> {
  return typeof left === 'number' && typeof now === 'number' && !isInfinite
    ? { phaseEndsAt: now + left }
    : {};
}

export function normalizePlayerChampionSelection(selection: LcuChampionSelection): LcuChampionSelection {
  const { championId, spell1Id, spell2Id } = selection;
  return { championId, spell1Id: spellOrNone(spell1Id), spell2Id: spellOrNone(spell2Id) };
}

/** For a bot's missing spell the client sends -1 as an unsigned 64-bit number. */
function spellOrNone(spellId: number): number {
  // The unsigned form is far above the safe integer range and becomes 0, as do fractions and NaN.
  // A plain -1 is a safe integer and would pass unchanged.
  return Number.isSafeInteger(spellId) ? spellId : 0;
}

function normalizeMember(member: RawMember): LcuChampSelectMember {
  return {
    ...normalizePlayerChampionSelection(member),
    assignedPosition: validateStrEnumValue(TeamMatePosition, member.assignedPosition?.toUpperCase()),
    cellId: member.cellId,
    championPickIntent: member.championPickIntent,
    summonerId: member.summonerId,
    ...(member.nameVisibilityType === 'HIDDEN' && { isHidden: true }),
  };
}

function normalizeAction(action: RawAction): LcuChampSelectAction[] {
  const { actorCellId, championId, completed, isAllyAction, isInProgress, type } = action;
  // The empty list makes flatMap drop this action and keep the others of its turn.
  if (!isStrEnumValue(ChampSelectSessionActionType, type)) return [];
  return [{ actorCellId, championId, completed, isAllyAction, isInProgress, type }];
}
