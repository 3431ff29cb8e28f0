import { TFT_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import type { ScreenState, ScriptedMouse } from '@corvantile/corv-shared/desktop/types/game-script';
import type { Cdn } from '../cdn/cdn';
import { serveBuiltPages } from '../kit/built-pages';
import { jsonBody, type Route, type Site } from '../kit/site';
import type { ScriptedGames } from '../scripted-games/scripted-games';
import type { ScriptedTftMatch } from '../tft/match/scripted-match';
import { lolSceneOf, paintLol, type ShownLol } from './lol-view';
import { paintScene } from './scenes/paint-scene';
import { WIDTH } from './scenes/shapes';
import { paintTft, tftSceneOf } from './tft-view';

/** As Windows numbers it. LoL shows its scoreboard while it is held. */
const TAB = 9;

interface Matches {
  lol: ShownLol;
  tft: Pick<ScriptedTftMatch, 'scene' | 'current'>;
}

/**
 * The window of a scripted game: a page that shows a painted scene under the overlays' frames, and hands a person's
 * mouse and keys to the script. It costs nothing until a browser opens `url`.
 */
export class GameWindow {
  readonly url: string;
  readonly #games: ScriptedGames;
  readonly #matches: Matches;

  constructor(site: Site, builtPage: string, games: ScriptedGames, cdn: Cdn, matches: Matches) {
    this.#games = games;
    this.#matches = matches;
    this.url = site.origin;
    // Other sites in a person's browser must neither watch nor play.
    const ownOnly =
      (route: Route): Route =>
      (request, raw) =>
        request.headers.origin === site.origin
          ? route(request, raw)
          : new Response('Forbidden', { status: 403 });
    const answer = <Body>(path: string, work: (body: Body) => Promise<unknown>) =>
      site.route(
        path,
        ownOnly(async (request) => Response.json(await work(jsonBody<Body>(request)))),
      );

    answer('/screen', async (since: number) => {
      const screen = await games.watchScreen(since);
      return { ...screen, scene: this.sceneOf(screen.game) };
    });
    answer('/mouse', (action: ScriptedMouse) => games.mouse(action));
    answer('/key-down', (keyCode: number) => games.keyDown(keyCode));
    answer('/key-up', (keyCode: number) => games.keyUp(keyCode));
    site.route('/scenes/*', ({ url: { pathname, searchParams } }) => {
      const name = pathname.slice('/scenes/'.length);
      const shapes = paintTft(name, searchParams) ?? paintLol(matches.lol, name, searchParams);
      if (!shapes) return new Response('Not found', { status: 404 });
      const width = Number(searchParams.get('width') ?? WIDTH);
      const scene = paintScene(shapes, width, (path) => cdn.picture(path));
      return new Response(scene, { headers: { 'content-type': 'image/svg+xml' } });
    });
    serveBuiltPages(site, builtPage, () => 'index.html');
  }

  /** The addresses of its pictures below `/scenes/`, from the ground up, with blanks between them. */
  sceneOf(game: ScreenState['game']): string {
    if (!game) return '';
    if (TFT_GAME_IDS.some((id: number) => id === game.classId)) return tftSceneOf(this.#matches.tft);
    return lolSceneOf(this.#matches.lol, game.bounds, this.#games.isHeld(TAB));
  }
}
