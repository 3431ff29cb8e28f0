import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';

// In streamer mode the game's events call the player by the champion's name. Nothing tells whether that mode is
// on, so that name is always taken for the player.

export function getActivePlayerMaskedNames({
  activePlayer,
  players,
}: LiveGameState): { masked: string; real: string } | null {
  const real = parseUserRiotId(activePlayer.riotId).gameName;
  const masked = players.find(({ riotId }) => riotId === activePlayer.riotId)?.championName;
  return real && masked && masked.toLowerCase() !== real.toLowerCase() ? { masked, real } : null;
}

/** The same object when the event does not hold the masked name. */
export function unmaskActivePlayerInEvent(event: LiveGameEvent, masked: string, real: string): LiveGameEvent {
  const mask = masked.toLowerCase();
  const isMasked = (name: unknown) => typeof name === 'string' && name.toLowerCase() === mask;
  let result = event;
  if ('killerGameName' in result && isMasked(result.killerGameName))
    result = { ...result, killerGameName: real };
  if ('victimGameName' in result && isMasked(result.victimGameName))
    result = { ...result, victimGameName: real };
  if ('recipient' in result && isMasked(result.recipient))
    result = { ...result, recipient: real.toLowerCase() };
  if ('assistersGameNames' in result && result.assistersGameNames.some(isMasked)) {
    const assistersGameNames = result.assistersGameNames.map((name) => (isMasked(name) ? real : name));
    result = { ...result, assistersGameNames };
  }
  return result;
}

/** The same object when no event changes. */
export function unmaskActivePlayerInState(state: LiveGameState): LiveGameState {
  const names = getActivePlayerMaskedNames(state);
  if (!names) return state;
  let gameEvents: LiveGameEvent[] | undefined;
  for (const [position, event] of state.gameEvents.entries()) {
    const unmasked = unmaskActivePlayerInEvent(event, names.masked, names.real);
    if (unmasked !== event) (gameEvents ??= [...state.gameEvents])[position] = unmasked;
  }
  return gameEvents ? { ...state, gameEvents } : state;
}
