/*
 * Shows the TFT session and the course of the match. The session's state and status are asked for
 * once over the game bridge and then kept up by events, both through the same display functions.
 * The match facts come from events alone, so they show a dash until the first one arrives.
 */
import { openGameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { TFT_DESKTOP_BRIDGE } from '@corvantile/game-tft/desktop-bridge';
import { TFT_IPC_MESSAGE, TftEventBusKeys } from '@corvantile/game-tft/events';
import { bridge } from '../bridge';
import type { Card, Panel } from '../panel';

const { eventBus } = bridge;

function followMatch(card: Card): void {
  const showSet = card.fact('tft-set', 'Set');
  const showRound = card.fact('tft-round', 'Round');
  const showOwned = card.fact('tft-owned', 'Champions');
  const showRefresh = card.fact('tft-refresh', 'Profile refresh');
  // The display function itself is the listener, so the event's value is shown as it comes.
  eventBus.addRemoteEventListener(TftEventBusKeys.TFT_GAME_SET_CHANGED, showSet);
  eventBus.addRemoteEventListener(TftEventBusKeys.TFT_ROUND_REACHED, showRound);
  eventBus.addRemoteEventListener(TftEventBusKeys.TFT_OWNED_CHAMPIONS_CHANGED, (slugs) =>
    showOwned(slugs.join(', ') || '–'),
  );
  eventBus.addRemoteEventListener(TftEventBusKeys.TFT_REFRESH_PROFILE, ({ source }) => showRefresh(source));
}

async function showSession(card: Card): Promise<void> {
  const showStatus = card.fact('tft-status', 'Status');
  const showPlayer = card.fact('tft-player', 'Player');
  const showPhase = card.fact('tft-phase', 'Phase');
  const showQueue = card.fact('tft-queue', 'Queue');
  const showWait = card.fact('tft-wait', 'Waiting for');
  // Serves the bridge's answer as well as the later events, so both show alike. It also clears the
  // waiting time, which the next timer event fills again.
  const showState = ({ player, flowPhase, gamePhase, queueType }: LcState | Received<LcState>) => {
    showPlayer(player.riotId ? `${player.riotId} (${player.summonerRegion})` : '–');
    showPhase(flowPhase ? `${flowPhase} · ${gamePhase}` : '–');
    showQueue(queueType ?? '–');
    showWait('–');
  };
  const { TFT_LC_GAME_SEARCH_TIME_PAST, TFT_LC_READY_CHECK_TIME_PAST } = TFT_IPC_MESSAGE;
  // The search and the ready check share one fact, rounded to whole seconds.
  for (const timer of [TFT_LC_GAME_SEARCH_TIME_PAST, TFT_LC_READY_CHECK_TIME_PAST])
    eventBus.addRemoteEventListener(timer, (ms) => showWait(`${Math.round(ms / 1000)} s`));
  // Registered before the state is requested, so a change during the wait is not missed.
  eventBus.addRemoteEventListener(TFT_IPC_MESSAGE.TFT_LC_STATE, showState);
  eventBus.addRemoteEventListener(TFT_IPC_MESSAGE.TFT_LC_OVERALL_STATUS, showStatus);
  const tft = openGameBridge(bridge, TFT_DESKTOP_BRIDGE);
  // The two answers are shown as they arrive, in either order. If one fails, the card shows the
  // failure and the other can still be displayed.
  await Promise.all([tft.getState().then(showState), tft.getOverallStatus().then(showStatus)]);
}

export const panel: Panel = {
  title: 'Teamfight Tactics',
  order: 14.5,
  async fill(card) {
    // Not awaited yet, so the session's facts come first in the card and the match listeners are
    // registered before the bridge answers.
    const session = showSession(card);
    followMatch(card);
    await session;
  },
};
