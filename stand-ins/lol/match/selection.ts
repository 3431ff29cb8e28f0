import type { LcuChampSelectSessionPhase } from '@corvantile/game-lol/client/champ-select';
import type { Participant } from './line-up';
import type { Match } from './script';

/** Who acts together. Turns follow one another. */
export interface Turn {
  type: 'ban' | 'ten_bans_reveal' | 'pick';
  actors: Participant[];
}

/** The cells that pick together in a draft: one of the first team, then two by two. */
const DRAFT_ORDER = [[0], [5, 6], [1, 2], [7, 8], [3, 4], [9]];

/** Where a champion select stands, and the session that the client makes of it. */
export class Selection {
  readonly turns: Turn[];
  phase: LcuChampSelectSessionPhase = 'PLANNING';
  turnsDone = 0;
  /** Whether the allies have shown which champions they mean to pick. */
  showsIntents = false;
  /**
   * In a dealt selection everybody chooses one of some cards, the others come to the bench, and the player swaps his
   * for the first of them.
   */
  cards: 'dealt' | 'chosen' | 'benched' | 'swapped';
  readonly #match: Match;
  readonly #chatPassword: string;
  #counter = 0;

  constructor(match: Match, chatPassword: string) {
    this.#match = match;
    this.#chatPassword = chatPassword;
    this.turns = turnsOf(match);
    this.cards = match.mode.selection === 'dealt' ? 'dealt' : 'swapped';
  }

  toSession() {
    const { mode, gameId, participants, player, bench } = this.#match;
    const benched = this.cards === 'benched' ? bench.with(0, player.championId) : [];
    const benchIds = this.cards === 'swapped' ? bench : benched;
    // Arena's client lists everybody in the player's team, and tells nothing of those outside his own.
    const isOneList = mode.selection === 'simultaneous';
    const myTeam = participants.filter((one) => isOneList || this.#isAlly(one));
    return {
      actions: this.turns.map((turn, index) => this.#actionsOf(turn, index)),
      // Bans stand only in the actions.
      bans: { myTeamBans: [], numBans: 0, theirTeamBans: [] },
      benchChampions: benchIds.map((championId) => ({ championId, isPriority: false })),
      benchEnabled: bench.length > 0,
      chatDetails: { multiUserChatId: `select-${gameId}`, multiUserChatPassword: this.#chatPassword },
      counter: ++this.#counter,
      gameId,
      isCustomGame: false,
      isSpectating: false,
      localPlayerCellId: player.cellId,
      myTeam: myTeam.map((one) => this.#memberOf(one)),
      queueId: mode.queue.id,
      skipChampionSelect: mode.selection === 'skipped',
      theirTeam: participants.filter((one) => !myTeam.includes(one)).map((one) => this.#memberOf(one)),
      timer: { internalNowInEpochMs: Date.now(), isInfinite: false, phase: this.phase },
      trades: [],
    };
  }

  #isAlly({ team }: Participant): boolean {
    return team === this.#match.player.team;
  }

  #actionsOf({ type, actors }: Turn, index: number) {
    const completed = index < this.turnsDone;
    const common = { completed, isInProgress: index === this.turnsDone, type };
    if (type === 'ten_bans_reveal')
      return [{ actorCellId: -1, championId: 0, id: 100, isAllyAction: false, ...common }];
    return actors.map((actor) => ({
      actorCellId: actor.cellId,
      championId: completed ? (type === 'ban' ? actor.banId : actor.championId) : 0,
      id: actor.cellId + (type === 'ban' ? 0 : this.#match.mode.playerCount),
      isAllyAction: this.#isAlly(actor),
      ...common,
    }));
  }

  #memberOf(participant: Participant) {
    const { account, cellId, position, isPremade } = participant;
    const isAlly = this.#isAlly(participant);
    // Ranked play hides everybody whom the player did not bring along.
    const isNamed = isAlly && (isPremade || !this.#match.mode.queue.isRanked);
    const championId = this.#shownChampionOf(participant);
    return {
      assignedPosition: (isAlly && position?.toLowerCase()) || '',
      cellId,
      championId,
      championPickIntent: isAlly && this.showsIntents && !championId ? participant.championId : 0,
      gameName: isNamed ? account.gameName : '',
      nameVisibilityType: isNamed ? 'UNHIDDEN' : 'HIDDEN',
      puuid: isNamed ? account.puuid : '',
      selectedSkinId: championId * 1000,
      spell1Id: isAlly ? participant.spell1Id : 0,
      spell2Id: isAlly ? participant.spell2Id : 0,
      summonerId: isNamed ? account.summonerId : 0,
      tagLine: isNamed ? account.tagLine : '',
      team: isAlly ? 1 : 2,
    };
  }

  #shownChampionOf(participant: Participant): number {
    const { player, bench } = this.#match;
    if (this.cards === 'dealt') return 0;
    if (this.cards !== 'swapped' && participant === player) return bench[0]!;
    const isShown =
      this.turns.length === 0
        ? this.#isAlly(participant)
        : this.turns
            .slice(0, this.turnsDone)
            .some(({ type, actors }) => type === 'pick' && actors.includes(participant));
    return isShown ? participant.championId : 0;
  }
}

function turnsOf({ mode, participants, player }: Match): Turn[] {
  if (mode.selection === 'dealt' || mode.selection === 'skipped') return [];
  const isDraft = mode.selection === 'draft';
  const allies = participants.filter(({ team }) => team === player.team);
  const pickers = isDraft ? DRAFT_ORDER.map((cells) => cells.map((cell) => participants[cell]!)) : [allies];
  return [
    { type: 'ban', actors: isDraft ? participants : allies },
    { type: 'ten_bans_reveal', actors: [] },
    ...pickers.map((actors): Turn => ({ type: 'pick', actors })),
  ];
}
