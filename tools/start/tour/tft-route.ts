import type { TftSettingsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import { TftOverlayWidgetNameElectron as TftWindow } from '@corvantile/game-tft/overlay/widgets';
import type { Scene } from '@corvantile/stand-ins/tft/match/script';
import type { Stage } from '../../../e2e/harness/stage';
import { untilSetLoaded, untilTftPhase } from '../../../e2e/harness/tft-match';
import type { Route, Stop } from './route.ts';

const COMPOSITION = 'moonblade-vanguard';

export function tftRoute(stage: Stage): Route {
  const { match } = stage.standIns.tft;
  const mainOverlay = () => stage.window(TftWindow.MAIN_WINDOW);

  /** What a click in the overlay would do. */
  async function set<Setter extends keyof TftSettingsBridge>(
    setter: Setter,
    ...args: Parameters<TftSettingsBridge[Setter]>
  ): Promise<void> {
    const call = `settingsService.${setter}(...${JSON.stringify(args)})`;
    await (await mainOverlay()).evaluate(`__DESKTOP__BRIDGE__.getGameBridge('tft').${call}`);
  }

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
        await untilSetLoaded({ main: await mainOverlay() });
        await match.advanceTo('lobby');
        await set('setIsLiveCompanionShown', true);
      },
      seconds: 9,
      leave: () => set('setIsLiveCompanionShown', false),
    },
    at('recommend', 'Compositions', 'Compositions to play. Point, click and drag; Ctrl+Z hides it all.', () =>
      set('setIsTeamCompPanelShown', true),
    ),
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
