// The whole app with an overlay over the stand-in game. The game's window is the presenter here, and counts as ours.
import { setTimeout as delay } from 'node:timers/promises';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { html } from '@corvantile/stand-ins/kit/site';
import { overlayWindowKey } from '@corvantile/stand-ins/manifest-host/stand-in-manifests';
import { Story } from '../e2e/harness/story';
import { until } from '../e2e/harness/until';
import { printFigure } from './figures';
import { measureOverlay } from './overlay/cases';
import { costOf } from './overlay/cpu-time';
import { LAMP, PAGE, SIZE } from './overlay/page';

// Processor time is read from /proc, which is there on Linux only. Elsewhere the process ends with
// status 0, so the runner does not count it as failed.
if (process.platform !== 'linux') process.exit();

await using story = await Story.create();
const { games, lol, webApp } = story.standIns;
/**
 * The list is read anew at each call, so processes that start or end during a measurement are
 * seen.
 */
const pidsOf = (isWanted: (commandLine: string) => boolean) =>
  story.processes().flatMap(({ pid, commandLine }) => (isWanted(commandLine) ? pid : []));
const isGameWindow = (commandLine: string) => commandLine.includes('game-window');

await story.start();
await lol.client.start();
await delay(3000);
const secondBrowser = pidsOf((commandLine) => commandLine.includes('Browser-Offscreen'));
printFigure('the second browser while only the LoL client runs', 'processes', secondBrowser.length, '0');

// This has to be in place before the launch, so that the overlay's window loads `PAGE` with its
// lamp.
webApp.site.misbehave({ instead: () => html(PAGE) }, '/deadlock/overlay/*');
const launchedAt = performance.now();
await games.launchGame({
  classId: OwGameId.Deadlock,
  name: 'Deadlock',
  window: { bounds: { x: 0, y: 0, ...SIZE } },
});
await until('the first frame', async () => (await games.watchScreen(-1)).layers[0]?.isVisible);
printFigure(
  "from a game's launch to its overlay's first frame",
  'ms',
  performance.now() - launchedAt,
  'under 1000',
);

const overlay = await story.window(overlayWindowKey('deadlock'));
const viewer = await story.gameViewer();
await viewer.catchUp();
await measureOverlay({
  evaluate: (source) => overlay.evaluate(source),
  // Nothing but a frame changes the screen here.
  frames: async () => (await games.watchScreen(Number.MAX_SAFE_INTEGER)).version,
  // Threads are counted by their id, so a process that is listed twice still counts once.
  pids: () => [process.pid, ...pidsOf(() => true)],
  // The page looks at one pixel every 2 ms. Its first byte is the red channel, 255 for the red
  // lamp and 0 for the blue one.
  showsLamp: (isRed) =>
    viewer.page.evaluate(`(async () => {
      const layer = document.querySelector('#layers canvas').getContext('2d');
      while (layer.getImageData(${LAMP.x}, ${LAMP.y}, 1, 1).data[0] !== ${isRed ? 255 : 0})
        await new Promise((resolve) => setTimeout(resolve, 2));
    })()`),
});
/**
 * `measureOverlay` leaves the lamp spinning, so this measures the same endless animation.
 */
const { cores } = await costOf(
  () => pidsOf((commandLine) => !isGameWindow(commandLine)),
  () => delay(6000),
);
printFigure("the same without the game's window", 'cores', cores);
