import { offerAt } from '../tft/match/plot';
import { hasBoughtAt, roundAt, ROUNDS } from '../tft/match/script';
import type { ScriptedTftMatch } from '../tft/match/scripted-match';
import { tftBoard } from './scenes/tft-board';
import { augmentChoice, championShop, itemChoice, tftHud } from './scenes/tft-hud';

/** The ground takes a second to draw. So it is a picture by itself, under the one that changes with each round. */
export function tftSceneOf(match: Pick<ScriptedTftMatch, 'scene' | 'current'>): string {
  const time = match.scene ? match.current.time : 0;
  const round = `round=${roundAt(time)}${hasBoughtAt(time) ? '&bought' : ''}`;
  return `tft-board tft-${offerAt(time) ?? 'shop'}?${round}`;
}

export function paintTft(name: string, query: URLSearchParams): string | undefined {
  const round = ROUNDS.find((known) => known === query.get('round')) ?? '1-1';
  if (name === 'tft-board') return tftBoard();
  if (name === 'tft-shop') return tftHud(round) + championShop(round, query.has('bought'));
  if (name === 'tft-items') return tftHud(round) + itemChoice();
  return name === 'tft-augments' ? augmentChoice() + tftHud(round) : undefined;
}
