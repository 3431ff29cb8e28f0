import { TFT_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import type { ScreenState, ScriptedMouse } from '@corvantile/corv-shared/desktop/types/game-script';
import type { Cdn } from '../cdn/cdn';
import { serveBuiltPages } from '../kit/built-pages';
import { jsonBody, type Route, type Site } from '../kit/site';
import type { ScriptedMatch } from '../lol/match/scripted-match';
import type { ScriptedGames } from '../scripted-games/scripted-games';
import { offerAt } from '../tft/match/plot';
import { hasBoughtAt, roundAt, ROUNDS } from '../tft/match/script';
import type { ScriptedTftMatch } from '../tft/match/scripted-match';
import { paintScene, SCENE_NAMES, type SceneName } from './scenes/scenes';

interface Matches {
  lol: Pick<ScriptedMatch, 'scene' | 'modeName'>;
  tft: Pick<ScriptedTftMatch, 'scene' | 'current'>;
}

/**
 * The window of a scripted game: a page that shows a painted scene under the overlays' frames, and hands a person's
 * mouse and keys to the script. It costs nothing until a browser opens `url`.
 */
export class GameWindow {
  readonly url: string;
  readonly #matches: Matches;
  #scene: SceneName | undefined;

  constructor(site: Site, builtPage: string, games: ScriptedGames, cdn: Cdn, matches: Matches) {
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
    site.route('/scenes/*', ({ url }) => {
      const name = SCENE_NAMES.find((known) => url.pathname === `/scenes/${known}`);
      if (!name) return new Response('Not found', { status: 404 });
      const round = ROUNDS.find((known) => known === url.searchParams.get('round')) ?? '1-1';
      const hasBought = url.searchParams.has('bought');
      const scene = paintScene(name, { round, hasBought }, (path) => cdn.picture(path));
      return new Response(scene, { headers: { 'content-type': 'image/svg+xml' } });
    });
    serveBuiltPages(site, builtPage, () => 'index.html');
  }

  /** Until the next call; without a name, the scene follows the game and its match. */
  showScene(name?: SceneName): void {
    this.#scene = name;
  }

  /** The addresses of its pictures below `/scenes/`, from the ground up, with blanks between them. */
  sceneOf(game: ScreenState['game']): string {
    const isTft = TFT_GAME_IDS.some((id: number) => id === game?.classId);
    if (this.#scene ? this.#scene.startsWith('tft-') : isTft) return this.#tftScene();
    if (this.#scene) return this.#scene;
    const { scene, modeName } = this.#matches.lol;
    const isOffer = scene === 'augment-offer' && (modeName === 'arena' || modeName === 'mayhem');
    return isOffer ? `lol-${modeName}` : 'lol-lane';
  }

  #tftScene(): string {
    const { tft } = this.#matches;
    const time = tft.scene ? tft.current.time : 0;
    const name = this.#scene ?? `tft-${offerAt(time) ?? 'shop'}`;
    return `tft-board ${name}?round=${roundAt(time)}${hasBoughtAt(time) ? '&bought' : ''}`;
  }
}
