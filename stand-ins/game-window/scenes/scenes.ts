import { embeddedFont } from '../../art/glyphs';
import { svg } from '../../art/svg';
import { lolHud } from './lol-hud';
import { ARENA_OFFER, MAYHEM_OFFER, offer, TFT_OFFER } from './offer';
import { HEIGHT, PAINTS, WIDTH } from './shapes';
import { tftBoard } from './tft-board';
import { championShop, itemChoice, tftHud } from './tft-hud';
import { valley } from './valley';

const SCENES = {
  'lol-lane': () => valley() + lolHud(),
  'lol-flipped': () => valley() + lolHud({ isMinimapLeft: true }),
  'lol-arena': () => valley() + offer(ARENA_OFFER) + lolHud(),
  'lol-mayhem': () => valley() + offer(MAYHEM_OFFER) + lolHud(),
  'tft-shop': () => tftBoard() + tftHud(3, 2) + championShop(),
  'tft-items': () => tftBoard() + tftHud(3, 7) + itemChoice(),
  'tft-augments': () => tftBoard() + offer(TFT_OFFER) + tftHud(3, 2),
};

export type SceneName = keyof typeof SCENES;

export const SCENE_NAMES = Object.keys(SCENES) as SceneName[];

/** An SVG that is shown as a picture can load nothing, so it carries its fonts and the CDN's pictures. */
export function paintScene(name: SceneName, pictureAt: (path: string) => string | undefined): string {
  const shapes = SCENES[name]().replace(/href="cdn:([^"]+)"/g, (_href, path: string) => {
    const picture = pictureAt(path);
    if (!picture) throw new Error(`the scene ${name} asks for ${path}, which the CDN does not have`);
    // It fills its box by its own rule, not by that of the element that shows it.
    const cropped = picture.replace('<svg ', '<svg preserveAspectRatio="xMidYMid slice" ');
    return `href="data:image/svg+xml;base64,${Buffer.from(cropped).toString('base64')}"`;
  });
  return svg(WIDTH, HEIGHT, embeddedFont('Roboto', 500), embeddedFont('Oswald', 500), PAINTS, shapes);
}
