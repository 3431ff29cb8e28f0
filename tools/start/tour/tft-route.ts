/*
 * Turns a scripted TFT match into the stops of a tour. Stops move the match to a scene and then
 * arrange the overlay by running code in its page, as a player's clicks would. What one stop sets
 * can last into later ones, such as the chosen composition, while the opponents and the list of
 * compositions are put away on leaving.
 */
import type { TftSettingsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import { TftOverlayWidgetNameElectron as TftWindow } from '@corvantile/game-tft/overlay/widgets';
import type { Scene } from '@corvantile/stand-ins/tft/match/script';
import type { Stage } from '../../../e2e/harness/stage';
import { COMP_CARD, inComps } from '../../../e2e/harness/tft-comps-list';
import { untilSetLoaded, untilTftPhase } from '../../../e2e/harness/tft-match';
import { until } from '../../../e2e/harness/until';
import type { Route, Stop } from './route.ts';

/**
 * Chosen at the Augments stop, and still in force when the shop marks its champions.
 */
const COMPOSITION = 'moonblade-vanguard';

export function tftRoute(stage: Stage): Route {
  const { match } = stage.standIns.tft;
  // Looked up for each use and not kept, since the overlay closes with the match and a later match
  // has another.
  const mainOverlay = () => stage.window(TftWindow.MAIN_WINDOW);

  /** What a click in the overlay would do. */
  async function set<Setter extends keyof TftSettingsBridge>(
    setter: Setter,
    ...args: Parameters<TftSettingsBridge[Setter]>
  ): Promise<void> {
    // The call travels as source text, so the arguments must survive JSON. Setting the companion
    // to true gives settingsService.setIsLiveCompanionShown(...[true]).
    const call = `settingsService.${setter}(...${JSON.stringify(args)})`;
    await (await mainOverlay()).evaluate(`__DESKTOP__BRIDGE__.getGameBridge('tft').${call}`);
  }

  /** Whether the list of compositions is open is the page's own affair. */
  async function toggleList(isOpen: boolean): Promise<void> {
    // The button belongs to the panel, so the panel is shown first, and the button is then waited
    // for.
    await set('setIsTeamCompPanelShown', true);
    const page = await mainOverlay();
    const button = `document.querySelector(${JSON.stringify(inComps('[aria-label="Team Comps"]'))})`;
    const isOpenNow = `Boolean(document.querySelector(${JSON.stringify(COMP_CARD)}))`;
    await until('the compositions', () => page.evaluate(`Boolean(${button})`));
    // Clicks only if the list is not yet as wanted, since the button toggles. Open and wanted open
    // compare as equal, which skips the click; open and wanted closed differ, and the click closes
    // it.
    await page.evaluate(`${isOpenNow} === ${isOpen} || ${button}.click()`);
  }

  // The arrangement comes after the move, so that it acts on the overlay as it is in that scene.
  const at = (scene: Scene, name: string, caption: string, arrange?: () => Promise<void>): Stop => ({
    name,
    caption,
    async reach() {
      await match.advanceTo(scene);
      await arrange?.();
    },
    seconds: 7,
  });

  const stops: Stop[] = [
    {
      name: 'Search',
      caption: 'Teamfight Tactics starts, and you look for a match.',
      async reach() {
        await match.begin('ranked');
        await untilTftPhase(stage, 'Lobby');
        await match.advanceTo('search');
        await stage.mainWindow('/tft');
      },
      seconds: 3,
    },
    {
      name: 'Scouting',
      caption: "Your seven opponents. In the game's window, Ctrl+X shows or hides them.",
      async reach() {
        await match.advanceTo('loading');
        // The overlay needs the set's data before it can show the opponents, so the match waits in
        // the loading scene until they are there.
        await untilSetLoaded({ main: await mainOverlay() });
        await match.advanceTo('lobby');
        await set('setIsLiveCompanionShown', true);
      },
      seconds: 9,
      leave: () => set('setIsLiveCompanionShown', false),
    },
    {
      ...at('browse', 'Compositions', 'What to play. Point, click and drag; Ctrl+Z hides it all.', () =>
        toggleList(true),
      ),
      // Closes the list alone: toggleList sets the panel around it to shown in either case.
      leave: () => toggleList(false),
    },
    at('augments', 'Augments', 'You have chosen a composition. The augments on offer are rated.', () =>
      set('setSelectedTeamCompositionSlug', COMPOSITION),
    ),
    at('shop', 'Shop', "The shop marks your composition's champions."),
    at('items', 'Items', 'The items on offer are ranked.'),
    at('anomaly', 'Anomaly', 'The anomalies that suit your composition.'),
    {
      name: 'Victory',
      caption: 'First place. The overlay has closed with the match.',
      reach: () => match.advanceTo('end-of-game'),
      seconds: 3,
    },
  ];

  return { stops, tick: () => match.advance(1), quit: () => match.quit() };
}
