import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { isRecord, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import { LcuChampSelectSessionPhase } from './champ-select';
import type { LcuObservableSummoner, LcuPerks, LcuTeamMember } from './lcu-state';
import type { LcuChampionSelection, LcuChampSelectMember, LcuFlowPlayer } from './payloads';
import { seatInTeam } from './roles';

/** The client has one timer phase for bans and picks together. */
export function mapGamePhase(banFinished: boolean, phase: string): LiveCompanionGamePhase | null {
  switch (phase) {
    case LcuChampSelectSessionPhase.INIT:
      return LiveCompanionGamePhase.INITIAL;
    case LcuChampSelectSessionPhase.PLANNING:
      return LiveCompanionGamePhase.DECLARE_CHAMP;
    case LcuChampSelectSessionPhase.BAN_PICK:
      return banFinished ? LiveCompanionGamePhase.CHOOSE_CHAMP : LiveCompanionGamePhase.BAN;
    case LcuChampSelectSessionPhase.FINALIZATION:
      return LiveCompanionGamePhase.CHOOSE_CHAMP;
    case LcuChampSelectSessionPhase.GAME_STARTING:
      return LiveCompanionGamePhase.CHOOSE_LOADOUT;
    default:
      return null;
  }
}

/**
 * While the user is unknown, the first team counts as theirs. A user in streamer mode is in neither, and is where the
 * allies of the selection are.
 */
export function getPlayerTeam<Player extends Pick<LcuFlowPlayer, 'summonerId' | 'championId'>>(
  teamOne: Player[],
  teamTwo: Player[],
  observableSummoner: Nullable<Pick<LcuObservableSummoner, 'riotId' | 'summonerId'>>,
  selectedAllies: readonly LcuTeamMember[] = [],
): { allies: Player[]; enemies: Player[] } {
  const hasUser = (team: Player[]) =>
    team.some(({ summonerId }) => summonerId === observableSummoner?.summonerId);
  const countAllies = (team: Player[]) => team.filter((one) => findEarlier(selectedAllies, one)).length;
  const isFirst =
    !observableSummoner?.riotId ||
    hasUser(teamOne) ||
    (!hasUser(teamTwo) && countAllies(teamOne) > countAllies(teamTwo));
  return isFirst ? { allies: teamOne, enemies: teamTwo } : { allies: teamTwo, enemies: teamOne };
}

export function mapTeamOnChampSelectPhase(
  queueType: Nullable<GameQueueType>,
  member: Omit<LcuChampSelectMember, 'cellId'>,
  index: number,
): LcuTeamMember {
  return {
    ...seatInTeam(queueType, member.assignedPosition, index),
    selectedChampion: member.championId,
    pickingChampion: member.championPickIntent,
    spells: spellsOf(member).filter((id) => id !== 0),
    summonerId: member.summonerId,
    picking: false,
    championLocked: false,
    gameName: null,
    ...(member.isHidden && { isBot: false }),
  };
}

/** The team of a running game, in the client's order, keeping what champion select had told of each player. */
export function mapTeamOnLivePhase(
  team: readonly LcuFlowPlayer[],
  teamState: readonly LcuTeamMember[],
  championSelections: readonly LcuChampionSelection[],
  queueType: Nullable<GameQueueType>,
): LcuTeamMember[] {
  const unused = new Set(teamState);
  const listed = team.map((player, index): LcuTeamMember => {
    const selection = championSelections.find(({ championId }) => championId === player.championId);
    const earlier = findEarlier([...unused], player);
    if (earlier) unused.delete(earlier);
    const perks = earlier?.perks ?? parsePerks(player);
    return {
      gameName: player.gameName || null,
      ...(earlier ?? seatInTeam(queueType, player.selectedPosition, index)),
      ...(perks && { perks }),
      // Arena's "Bravery" is -3, until the client names the champion that it has brought.
      selectedChampion: Math.max(earlier?.selectedChampion ?? 0, 0) || selection?.championId || -1,
      pickingChampion: earlier?.pickingChampion ?? 0,
      spells: earlier?.spells.length ? earlier.spells : spellsOf(selection),
      summonerId: earlier?.summonerId || player.summonerId || 0,
      picking: false,
      championLocked: true,
    };
  });
  // The client leaves out those in the game's streamer mode.
  const omitted = [...unused].slice(0, Math.max(teamState.length - team.length, 0));
  return [...listed, ...omitted.map((member) => ({ ...member, picking: false, championLocked: true }))];
}

/** Ranked champion select hides who the players are, so there only the champion tells. */
function findEarlier(
  members: readonly LcuTeamMember[],
  { summonerId, championId }: Pick<LcuFlowPlayer, 'summonerId' | 'championId'>,
): LcuTeamMember | undefined {
  return (
    members.find((member) => summonerId && member.summonerId === summonerId) ??
    members.find((member) => championId && member.selectedChampion === championId)
  );
}

function spellsOf(selection: LcuChampionSelection | undefined): number[] {
  return selection ? [selection.spell1Id, selection.spell2Id] : [];
}

function parsePerks({ gameCustomization }: LcuFlowPlayer): LcuPerks | undefined {
  const perks = jsonParseSafe<LcuPerks>(gameCustomization?.perks);
  return isRecord(perks) ? perks : undefined;
}
