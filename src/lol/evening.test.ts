import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { isInMenus } from '@corvantile/game-lol/client/flow-phases';
import { mapLolFlowPhaseToLcStatus } from '@corvantile/game-lol/live-companion/overall-status';
import {
  type LcuFlowSessionPhase as Phase,
  mapFlowPhaseOnLcPhase,
} from '@corvantile/game-lol/types/game-flow';
import { randomChoices } from '@corvantile/testing/random-choices';
import { expect, test, vi } from 'vitest';
import { NO_QUEUE, type Queue } from './evening-client.fixture';
import { eveningBed } from './evening.fixture';

const { LCU, LCU_Launcher } = OwGameId;

const CUSTOM = { id: -1, type: '', gameMode: 'CLASSIC' };
const SERVED: readonly Queue[] = [
  { id: 420, type: 'RANKED_SOLO_5x5', gameMode: 'CLASSIC' },
  { id: 450, type: 'ARAM_UNRANKED_5x5', gameMode: 'ARAM' },
  { id: 480, type: 'SWIFTPLAY', gameMode: 'SWIFTPLAY' },
  // As new to the app as each Arena.
  { id: 1740, type: 'CHERRY', gameMode: 'CHERRY' },
  CUSTOM,
];
const OTHERS: readonly Queue[] = [
  { id: 1090, type: 'NORMAL_TFT', gameMode: 'TFT' },
  { id: 1850, type: 'STRAWBERRY', gameMode: 'STRAWBERRY' },
];

/** Where the client may go from each phase. What is likely stands more than once. */
const NEXT: Record<Phase, readonly Phase[]> = {
  None: ['Lobby'],
  Lobby: ['Matchmaking', 'Matchmaking', 'Matchmaking', 'Lobby'],
  // The ready check may go unheard.
  Matchmaking: ['ReadyCheck', 'ReadyCheck', 'ReadyCheck', 'ChampSelect', 'Lobby'],
  ReadyCheck: ['ChampSelect', 'ChampSelect', 'ChampSelect', 'Matchmaking', 'Lobby'],
  ChampSelect: ['GameStart', 'GameStart', 'GameStart', 'Matchmaking', 'ReadyCheck', 'Lobby'],
  GameStart: ['InProgress', 'InProgress', 'InProgress', 'InProgress', 'Lobby'],
  InProgress: [
    'WaitingForStats',
    'PreEndOfGame',
    'EndOfGame',
    'Reconnect',
    'TerminatedInError',
    'Lobby',
    'None',
  ],
  Reconnect: ['InProgress', 'InProgress', 'EndOfGame', 'Lobby', 'None'],
  TerminatedInError: ['Reconnect', 'InProgress', 'EndOfGame', 'Lobby', 'None'],
  WaitingForStats: ['PreEndOfGame', 'EndOfGame', 'None'],
  PreEndOfGame: ['EndOfGame', 'Lobby', 'None'],
  EndOfGame: ['Lobby', 'None'],
};
const AFTER_A_GAME: readonly Phase[] = ['WaitingForStats', 'PreEndOfGame', 'EndOfGame'];

/** Does what players and their clients do, and knows what the user should then have of the app. */
class Evening {
  /** Told when the test fails. */
  readonly steps: string[] = [];
  readonly #bed: Awaited<ReturnType<typeof eveningBed>>;
  readonly #chance: ReturnType<typeof randomChoices>;
  #isClientRunning = false;
  #isGameRunning = false;
  #selections = 0;
  #builds = 0;
  /** The one that should lie in the game, and whether it was imported in the champion select that is still on. */
  #build: { id: number; isOfSelection: boolean } | null = null;
  /** An app that has heard nothing of a match leaves it its build. */
  #isBuildCertain = true;

  constructor(bed: Awaited<ReturnType<typeof eveningBed>>, seed: number) {
    this.#bed = bed;
    this.#chance = randomChoices(seed);
  }

  async takeStep(): Promise<void> {
    const { client } = this.#bed;
    const { isLucky, pick } = this.#chance;
    if (!this.#isClientRunning)
      return this.#isGameRunning && isLucky(0.3) ? this.#endGameAlone() : this.#startClient();
    if (isLucky(0.05)) return this.#stopClient();
    if (!client.isSocketOpen && isLucky(0.3)) return this.#openSocket();
    if (client.isSocketOpen && isLucky(0.06)) return this.#loseSocket();
    if (client.isSocketOpen && isLucky(0.15)) return this.#importBuild();
    if (isLucky(0.1)) return this.#enter(client.phase);
    if (client.phase === 'Lobby' && client.queue === CUSTOM) return this.#enter('ChampSelect');
    return this.#enter(pick(NEXT[client.phase]));
  }

  /** Undefined while the app cannot know. */
  expectedView(): object | undefined {
    const { phase, toldPhase, queue, isSocketOpen } = this.#bed.client;
    const isServed = SERVED.includes(queue);
    const isPlaying = isServed && (phase === 'InProgress' || (phase === 'Reconnect' && this.#isGameRunning));
    const isOn = { overlay: isPlaying, polling: isPlaying };
    if (!this.#isClientRunning && !this.#isGameRunning)
      return { overlay: false, polling: false, companion: false, step: 'home' };
    // A match that the app has seen begin goes on without its client, and so does the help with it.
    if (!this.#isClientRunning) return toldPhase === 'InProgress' ? isOn : undefined;
    if (!isSocketOpen) return undefined;
    if (!isServed) return { ...isOn, companion: false, step: 'home' };
    const status = mapLolFlowPhaseToLcStatus(phase);
    return {
      ...isOn,
      ...(status && { status }),
      // In a search it depends on the queue, and over the game on whether it was there before.
      ...((phase === 'ChampSelect' || phase === 'Lobby' || AFTER_A_GAME.includes(phase)) && {
        companion: phase === 'ChampSelect',
      }),
      ...(!AFTER_A_GAME.includes(phase) && { step: mapFlowPhaseOnLcPhase(phase) }),
      ...(isInMenus(phase) && { champion: null }),
      ...(this.#isBuildCertain && { build: this.#build?.id ?? null, itemSets: this.#build ? 1 : 0 }),
      ...(phase === 'ChampSelect' && this.#isBuildCertain && { shownBuild: this.#build?.id ?? null }),
    };
  }

  async #startClient(): Promise<void> {
    const { client, launch, until } = this.#bed;
    this.#isClientRunning = true;
    if (this.#chance.isLucky(0.1)) {
      client.userId += 1;
      this.#build = null;
    }
    if (this.#isGameRunning && this.#chance.isLucky(0.5)) client.phase = 'Reconnect';
    this.steps.push(`client of user ${client.userId} starts in ${client.phase}`);
    launch(LCU_Launcher);
    await until(() => client.isSocketOpen);
  }

  async #stopClient(): Promise<void> {
    const { client, exit } = this.#bed;
    this.steps.push(`client ends in ${client.phase}`);
    this.#isClientRunning = false;
    const isSocketFirst = this.#chance.isLucky(0.5);
    if (isSocketFirst) client.loseSocket();
    exit(LCU_Launcher);
    if (!isSocketFirst) client.loseSocket();
    // A game goes on without the client, and for a moment a champion select does too.
    const isBackInTime = client.phase === 'ChampSelect' && this.#chance.isLucky(0.5);
    if (isInMenus(client.phase) || (client.phase === 'ChampSelect' && !isBackInTime)) this.#moveTo('None');
  }

  async #endGameAlone(): Promise<void> {
    this.steps.push('the game ends without its client');
    this.#isGameRunning = false;
    this.#bed.exit(LCU);
    this.#moveTo('None');
  }

  async #loseSocket(): Promise<void> {
    this.steps.push('socket lost');
    this.#bed.client.loseSocket();
  }

  async #openSocket(): Promise<void> {
    const first = this.#chance.pick(['flow', 'selection'] as const);
    this.steps.push(`socket back, ${first} first`);
    await this.#bed.client.openSocket(first);
  }

  async #importBuild(): Promise<void> {
    const { client, importBuild, until } = this.#bed;
    const isOfSelection = client.phase === 'ChampSelect';
    if (!SERVED.includes(client.queue) || (!isOfSelection && client.phase !== 'Lobby')) return;
    const id = (this.#builds += 1);
    this.steps.push(`import of build ${id}`);
    this.#build = { id, isOfSelection };
    this.#isBuildCertain = true;
    let isDone = false;
    void importBuild(id).then(() => (isDone = true));
    if (isOfSelection && this.#chance.isLucky(0.3)) await this.#enter('Lobby');
    await until(() => isDone);
  }

  async #enter(phase: Phase): Promise<void> {
    const { client, launch, exit } = this.#bed;
    const { isLucky, pick } = this.#chance;
    const [from, lastSelection] = [client.phase, client.championSession];
    this.#moveTo(phase);
    if (phase === 'None') client.queue = NO_QUEUE;
    if (phase === 'Lobby' && (from === 'None' || from === 'Lobby'))
      client.queue = pick([...SERVED, ...OTHERS]);
    if (phase === 'ChampSelect' && from !== phase) client.selection = this.#selections += 1;
    if (phase === 'GameStart') client.gameId = client.selectionId;
    this.steps.push(`${phase} in queue ${client.queue.id}`);

    const hasGame = phase === 'InProgress';
    if (hasGame && !this.#isGameRunning) launch(LCU);
    if (!hasGame && this.#isGameRunning) exit(LCU);
    this.#isGameRunning = hasGame;
    if (isLucky(0.2)) await client.tellSelection();
    await client.tellFlow();
    await client.tellSelection();
    if (!lastSelection || !isInMenus(phase) || !isLucky(0.4)) return;
    this.steps.push('a late word of the selection');
    await client.tellSelection(lastSelection);
  }

  /** Moves the client, and knows what becomes of the build. */
  #moveTo(phase: Phase): void {
    const { client } = this.#bed;
    const isBack = isInMenus(phase);
    const isGame = !isInMenus(client.phase) && client.phase !== 'ChampSelect' && client.phase !== 'GameStart';
    const isOver = AFTER_A_GAME.includes(phase) || (isBack && isGame);
    if (SERVED.includes(client.queue) && (isOver || (isBack && this.#build?.isOfSelection))) {
      if (this.#build && !client.isSocketOpen) this.#isBuildCertain = false;
      this.#build = null;
    }
    if (isBack) client.gameId = 0;
    client.phase = phase;
  }
}

/** More of them with `EVENINGS=200`. */
const EVENINGS = Number(process.env.EVENINGS ?? 6);

test.each(Array.from({ length: EVENINGS }, (_, index) => index + 1))(
  'whatever players and clients do in evening %i, the user has what fits his match',
  async (seed) => {
    const bed = await eveningBed();
    const evening = new Evening(bed, seed);
    for (let count = 0; count < 40; count++) {
      await evening.takeStep();
      const expected = evening.expectedView();
      if (!expected) continue;
      const check = async () => {
        await bed.settle();
        expect(bed.view(), evening.steps.join('\n')).toMatchObject(expected);
      };
      await vi.waitFor(check, { timeout: 20_000, interval: 1 });
      // Nothing that comes late may change it.
      await check();
    }
  },
);
