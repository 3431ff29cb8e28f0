import type { Size } from '@corvantile/framework/geometry';
import type { LolGame } from '../lol/lol-game';
import { Chronicle } from '../lol/running-game/chronicle';
import { lolHud } from './scenes/lol-hud';
import { HEIGHT } from './scenes/shapes';
import { valley } from './scenes/valley';

export type ShownLol = Pick<LolGame, 'match' | 'folder'>;

/** The addresses of LoL's pictures. Each names all that its picture depends on, so that a new one is a new picture. */
export function lolSceneOf({ match, folder }: ShownLol, window: Size, isScoreboardOpen: boolean): string {
  const width = Math.round((window.width * HEIGHT) / window.height);
  const ground = `lol-lane?width=${width}`;
  if (!match.scene) return ground;
  const { gameId, time } = match.current;
  const { GlobalScale: hud = '', FlipMiniMap: flip = '' } = folder.hud;
  const second = String(Math.max(0, Math.floor(time)));
  const facts = { game: String(gameId), second, width: String(width), hud, flip };
  return `${ground} lol-hud?${new URLSearchParams(facts)}${isScoreboardOpen ? '&scoreboard' : ''}`;
}

export function paintLol({ match }: ShownLol, name: string, query: URLSearchParams): string | undefined {
  const width = Number(query.get('width'));
  if (name === 'lol-lane') return valley(width);
  // The match can have ended since the page was told of it.
  if (name !== 'lol-hud' || !match.scene) return undefined;
  return lolHud({
    game: new Chronicle(match.current),
    time: Number(query.get('second')),
    width,
    hudScale: Number(query.get('hud')),
    isMinimapLeft: query.get('flip') === '1',
    isScoreboardOpen: query.has('scoreboard'),
  });
}
