import { embeddedFont } from '../../art/glyphs';
import { svg } from '../../art/svg';
import type { Round } from '../../tft/match/script';
import { lolHud } from './lol-hud';
import { ARENA_OFFER, MAYHEM_OFFER, offer, TFT_OFFER } from './offer';
import { HEIGHT, PAINTS, WIDTH } from './shapes';
import { tftBoard } from './tft-board';
import { championShop, itemChoice, tftHud } from './tft-hud';
import { valley } from './valley';

/** Where a TFT match stands. */
export interface TftMoment {
  round: Round;
  hasBought: boolean;
}

/** The ground takes a second to draw. So TFT's is a scene by itself, under those that change with each round. */
const SCENES = {
  'lol-lane': () => valley() + lolHud(),
  'lol-flipped': () => valley() + lolHud({ isMinimapLeft: true }),
  'lol-arena': () => valley() + offer(ARENA_OFFER) + lolHud(),
  'lol-mayhem': () => valley() + offer(MAYHEM_OFFER) + lolHud(),
  'tft-board': tftBoard,
  'tft-shop': ({ round, hasBought }: TftMoment) => tftHud(round) + championShop(round, hasBought),
  'tft-items': ({ round }: TftMoment) => tftHud(round) + itemChoice(),
  'tft-augments': ({ round }: TftMoment) => offer(TFT_OFFER) + tftHud(round),
};

export type SceneName = keyof typeof SCENES;

export const SCENE_NAMES = Object.keys(SCENES) as SceneName[];

/** An SVG that is shown as a picture can load nothing, so it carries its fonts and the CDN's pictures. */
export function paintScene(
  name: SceneName,
  moment: TftMoment,
  pictureAt: (path: string) => string | undefined,
): string {
  const shapes = SCENES[name](moment).replace(/href="cdn:([^"]+)"/g, (_href, path: string) => {
    const picture = pictureAt(path);
    if (!picture) throw new Error(`the scene ${name} asks for ${path}, which the CDN does not have`);
    // It fills its box by its own rule, not by that of the element that shows it.
    const cropped = picture.replace('<svg ', '<svg preserveAspectRatio="xMidYMid slice" ');
    return `href="data:image/svg+xml;base64,${Buffer.from(cropped).toString('base64')}"`;
  });
  return svg(WIDTH, HEIGHT, embeddedFont('Roboto', 500), embeddedFont('Oswald', 500), PAINTS, shapes);
}
