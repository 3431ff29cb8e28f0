/*
 * Shows what the desktop reports about the League client: whether it runs, who is signed in, and
 * the phase, queue, teams and bans of the current match. The first values of the client are asked
 * for over the game bridge; after that, events rewrite the facts. Buttons accept or decline a
 * match, and their effect shows through the events rather than through the call's result.
 */
import { openGameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import { LOL_DESKTOP_BRIDGE } from '@corvantile/game-lol/desktop-bridge';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { bridge } from '../bridge';
import type { Card, Panel } from '../panel';

const lol = openGameBridge(bridge, LOL_DESKTOP_BRIDGE);
const { eventBus } = bridge;

const list = (items: unknown[]) => items.join(', ') || '–';

/** A player goes by name, else by role, and has a tick once the champion is locked in. */
function describe({ gameName, role, championLocked }: LcuTeamMember): string {
  // An empty name with the role 'TOP' and a locked champion gives 'top ✓'.
  return `${gameName || role.toLowerCase()}${championLocked ? ' ✓' : ''}`;
}

async function showClient(card: Card): Promise<void> {
  const showRunning = card.fact('lol-client', 'Client');
  const showSummoner = card.fact('lol-summoner', 'Summoner');
  const refresh = async () => showRunning((await lol.isGameClientRunning()) ? 'running' : 'not running');
  eventBus.addRemoteEventListener(LolEventBusKeys.LOL_WS_CONNECTED, refresh);
  // Written without asking the client, and stands until a new connection or a game exit refreshes
  // it.
  eventBus.addRemoteEventListener(LolEventBusKeys.LOL_WS_DISCONNECTED, () => showRunning('connection lost'));
  eventBus.addRemoteEventListener(LolEventBusKeys.LOL_GAME_EXIT, refresh);
  // The summoner can come from this event or from the question below; whichever arrives last is
  // shown.
  eventBus.addRemoteEventListener(CommonEventBusKeys.SUMMONER_NAME_DETECTED, ({ riotId, region }) =>
    showSummoner(`${riotId} (${region})`),
  );
  // Not waited for: a client that stalls would hold up the whole page.
  void lol
    .getCurrentSummoner()
    .then((user) => user && showSummoner(`${user.gameName}#${user.tagLine} (${user.region})`));
  // Awaited, unlike the summoner, so a failure here shows in the card.
  await refresh();
}

function showState(card: Card): void {
  const showPhase = card.fact('lol-phase', 'Phase');
  const showQueue = card.fact('lol-queue', 'Queue');
  const showWait = card.fact('lol-wait', 'Waiting for');
  const showAllies = card.fact('lol-allies', 'Allies');
  const showEnemies = card.fact('lol-enemies', 'Enemies');
  const showBans = card.fact('lol-bans', 'Bans');
  card.button('lol-accept', 'Accept', () => lol.acceptMatch());
  card.button('lol-decline', 'Decline', () => lol.declineMatch());

  // Both timers write to the same fact, in whole seconds: 12 400 ms shows as '12 s'.
  for (const timer of [
    LOL_IPC_MESSAGE.LOL_LC_GAME_SEARCH_TIME_PAST,
    LOL_IPC_MESSAGE.LOL_LC_READY_CHECK_TIME_PAST,
  ])
    eventBus.addRemoteEventListener(timer, (ms) => showWait(`${Math.round(ms / 1000)} s`));
  eventBus.addRemoteEventListener(LolEventBusKeys.LOL_LCU_STATE_CHANGED, (state) => {
    // Without a flow phase the inner phase is left out as well.
    showPhase(state.flowPhase ? `${state.flowPhase} · ${state.phase}` : '–');
    showQueue(state.queueType ?? '–');
    // A new state clears the waiting time, which would otherwise stay at the last tick; a timer
    // still running fills it again.
    showWait('–');
    showAllies(list(state.allies.map(describe)));
    showEnemies(list(state.enemies.map(describe)));
    showBans(list([...state.bans.allies, ...state.bans.enemies]));
  });
}

export const panel: Panel = {
  title: 'League of Legends',
  order: 14,
  async fill(card) {
    // Started but not yet awaited: its facts are added first and its listeners are registered,
    // then `showState` registers its own without waiting for the client's answer.
    const client = showClient(card);
    showState(card);
    await client;
  },
};
