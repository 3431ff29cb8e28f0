// The watch for games and the presenter of a Windows PC, under Wine. Wine's own server counts as ours.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { type AppPart, WineApp } from '@corvantile/platform/overlay/windows/testing/wine-app.fixture';
import { WineDesktop } from '@corvantile/platform/overlay/windows/testing/wine-desktop.fixture';
import { winePrograms } from '@corvantile/tools/wine/wine-programs';
import { processesMentioning } from '../e2e/harness/processes';
import { printFigure, printRatio } from './figures';
import { measureOverlay } from './overlay/cases';
import { costOf } from './overlay/cpu-time';
import { LAMP, PAGE, SIZE, switchLamp } from './overlay/page';

const GAME = { x: 0, y: 0, ...SIZE };
/** A list of nine processes would cost next to nothing. */
const OTHER_PROGRAMS = 40;
const WATCH_MS = 20_000;

if (process.platform !== 'linux') process.exit();

using desktop = await WineDesktop.start(SIZE);
const { screen, scripts } = desktop;

const pidsOf = (name: string) =>
  processesMentioning(screen.folder).flatMap(({ pid, commandLine }) =>
    commandLine.includes(name) ? pid : [],
  );
/**
 * The match is exact, so both colours can be untrue at once, as when the overlay is gone and the
 * game shows through.
 */
const shows = (isRed: boolean) => screen.colourAt(LAMP).join() === (isRed ? '255,0,0' : '0,0,255');

async function until(condition: () => unknown): Promise<void> {
  // The condition is tried at once and then after pauses of 1 ms. The deadline is looked at only
  // after a failed try.
  for (const deadline = performance.now() + 60_000; !(await condition()); await delay(1))
    if (performance.now() > deadline) throw new Error(`never came true: ${condition}`);
}

async function costOfPolling(script: string): Promise<number> {
  // `using` ends the script when the function returns, so the two scripts never poll side by side.
  using _poller = winePrograms(screen.node).startScript(join(scripts, script), []);
  // Node tidies its memory up once, some seconds after its start.
  await delay(15_000);
  const { cores } = await costOf(
    () => [...pidsOf(script), ...pidsOf('wineserver')],
    () => delay(WATCH_MS),
  );
  // Cores become milliseconds in a span of 2 s: 0.01 cores are 20 ms.
  return cores * 2000;
}

async function measureWatch(): Promise<void> {
  // `pause` waits for a key on a pipe that nobody writes to, so these processes stay alive and
  // idle through both measurements.
  const others = Array.from({ length: OTHER_PROGRAMS }, () =>
    spawn('wine', ['cmd', '/c', 'pause'], { env: screen.node.env, stdio: ['pipe', 'ignore', 'ignore'] }),
  );
  const ours = await costOfPolling('game-news.windows.fixture.mjs');
  const bare = await costOfPolling('bare-snapshots.windows.fixture.mjs');
  for (const other of others) other.kill('SIGKILL');
  printRatio('the watch while the client runs', 'ms of CPU in 2 s', ours, {
    name: 'a bare snapshot',
    value: bare,
    aim: 1.5,
  });
}

async function measureFreeze(app: WineApp, part: AppPart): Promise<void> {
  // The lamp has to be blue at the start, since its vanishing is what gets timed. This also waits
  // for the overlay to return after the part before was woken.
  await until(() => shows(false));
  await delay(1000);
  app.signal(part, 'SIGSTOP');
  const since = performance.now();
  await until(() => !shows(false));
  printFigure(`a frozen ${part} leaves the screen after`, 'ms', performance.now() - since, 'under 2000');
  // A stopped presenter is not woken again, so it has to be the last part that is measured.
  if (part !== 'presenter') app.signal(part, 'SIGCONT');
}

// Leaving the block disposes of the app first and then of the client, so neither runs on into the
// match below.
{
  await using _client = desktop.run('LeagueClientUx.exe', { ...GAME, width: 1280, height: 720 });
  await measureWatch();
  await using app = await WineApp.start(desktop);
  await until(async () => (await app.call('games')).length > 0);
  const started = [...app.pidsOf('presenter'), ...app.pidsOf('browser')];
  printFigure('presenters and second browsers without an overlay', 'processes', started.length, '0');
}

await using _match = desktop.run('League of Legends.exe', GAME);
await using app = await WineApp.start(desktop);
await app.call('open', 'main', PAGE, GAME, 'passThroughAndNotify');
const ourPids = () => [...processesMentioning(app.home).map(({ pid }) => pid), ...pidsOf('wineserver')];
await measureOverlay({
  evaluate: (source) => app.call('evaluate', 'main', source),
  frames: () => app.call('frames'),
  pids: ourPids,
  showsLamp: (isRed) => until(() => shows(isRed)),
});

// `measureOverlay` ends with an endless animation, which would hide the pointer's cost. The lamp
// must be blue for `measureFreeze` later on.
await app.call('evaluate', 'main', `lamp.getAnimations()[0].cancel(); ${switchLamp(false)}`);
await delay(2000);
/**
 * 300 steps of one pixel with pauses of 0.02 s make about 6 s of movement. At y 900 the pointer
 * passes below the large panel, which ends at 804 (220 + 560 + 24 of padding), and right of the
 * widget that ends at x 224.
 */
const roaming = Array.from({ length: 300 }, (_, step) => [
  'mousemove',
  300 + step,
  900,
  'sleep',
  0.02,
]).flat();
const { cores } = await costOf(ourPids, () => screen.act(...roaming));
printFigure('a pointer that roams over the bare game', 'cores', cores);

for (const part of ['app', 'page', 'browser', 'presenter'] as const) await measureFreeze(app, part);
