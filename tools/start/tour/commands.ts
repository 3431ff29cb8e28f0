/*
 * Builds the table of commands for the web app: those of the two games' match panels, wrapped so
 * that they stop the tour first, and the tour's own.
 */
import type { StandIns } from '@corvantile/stand-ins/deployment';
import { lolPanelCommands } from '@corvantile/stand-ins/lol/panel-commands';
import { tftPanelCommands } from '@corvantile/stand-ins/tft/panel-commands';
import type { TourGame } from '@corvantile/stand-ins/web-app/page/tour-state';
import type { Tour } from './tour.ts';

/** What the web app's tour bar can do. Whoever steers a match from its card takes it over from the tour. */
export function tourCommands(tour: Tour, { lol, tft, backends }: StandIns) {
  const cards = Object.entries<(...args: never[]) => unknown>({
    ...lolPanelCommands(lol, backends),
    ...tftPanelCommands(tft),
  });
  // Commands that end in .state or .choices stay out of this table, so they get no wrapper that
  // stops the tour.
  const takingOver = cards
    .filter(([name]) => !/\.(state|choices)$/.test(name))
    .map(([name, command]) => {
      const [game, verb] = name.split('.') as [TourGame, string];
      // The stop is awaited, so the tour's walk has ended before the command runs. For lol.open,
      // the game is lol and the verb open, so the TFT game is also quit and the sign-in seen to.
      const takeOver = async (...args: never[]) => {
        await tour.stop();
        if (verb === 'open') await tour.prepareFor(game);
        return command(...args);
      };
      return [name, takeOver] as const;
    });
  // Returns at once instead of at the tour's end, so a failure has to be caught here.
  const play = (game: TourGame, from?: number) => void tour.play(game, { from }).catch(console.error);

  return {
    ...Object.fromEntries(takingOver),
    'tour.state': () => tour.state,
    'tour.play': (game: TourGame) => play(game),
    'tour.pause': (isPaused: boolean) => tour.setPaused(isPaused),
    'tour.goTo'(game: TourGame, index: number) {
      const wasPaused = tour.state.status === 'paused';
      // play sets the status to playing straight away, so a pause is read before it and put back
      // after it.
      play(game, index);
      tour.setPaused(wasPaused);
    },
  };
}
