// Takes the README's pictures anew: the tour plays by itself, and three of its scenes are kept, small.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempDisposable, readdir, readFile, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Browser } from '@corvantile/platform/runtime/browser-host/browser/browser';
import { DEFAULT_SCREENS } from '@corvantile/platform/runtime/browser-host/browser/launch-arguments';
import { fromRoot } from './project.ts';
import { TOUR_PICTURES } from './start/photographs.ts';

/** From a file in `docs` to the end of its picture's name in the tour. */
const SCENES = {
  'main-window': 'lol-build',
  'lol-overlay': 'lol-players',
  'tft-overlay': 'tft-compositions',
};
const [WIDTH, QUALITY] = [1280, 0.8];

/** With a profile of its own, so that nothing shows what was set or dragged on this computer. */
async function playTours(profile: string): Promise<void> {
  const app = spawn(process.execPath, [...process.execArgv, fromRoot('tools/start.ts')], {
    stdio: 'inherit',
    env: { ...process.env, APPDATA: profile, XDG_CONFIG_HOME: profile, CORVANTILE_HEADLESS: '1' },
  });
  const [code] = await once(app, 'exit');
  if (code !== 0) throw new Error('the tour broke off');
}

/** The scene's picture in the README's width, as a browser draws and packs it. */
async function shrink(browser: Browser, png: Buffer): Promise<Buffer> {
  const { session } = await browser.openWindow({ x: 0, y: 0, width: 100, height: 100 });
  await session.send('Runtime.runIfWaitingForDebugger');
  const webp = await session.evaluate<string>(`(async () => {
    const image = new Image();
    image.src = 'data:image/png;base64,${png.toString('base64')}';
    await image.decode();
    const height = Math.round((image.height * ${WIDTH}) / image.width);
    const canvas = Object.assign(document.createElement('canvas'), { width: ${WIDTH}, height });
    const context = canvas.getContext('2d');
    context.imageSmoothingQuality = 'high';
    context.drawImage(image, 0, 0, ${WIDTH}, height);
    return canvas.toDataURL('image/webp', ${QUALITY}).split(',')[1];
  })()`);
  return Buffer.from(webp, 'base64');
}

await using profile = await mkdtempDisposable(join(tmpdir(), 'corvantile-'));
await playTours(profile.path);

const browser = await Browser.launch({
  env: process.env,
  profileFolder: join(profile.path, 'browser'),
  headlessScreens: DEFAULT_SCREENS,
  isOffscreen: true,
  hardwareAcceleration: false,
  switches: {},
  userAgentSuffix: '',
});
const pictures = await readdir(TOUR_PICTURES);
for (const [name, scene] of Object.entries(SCENES)) {
  const picture = pictures.find((file) => file.endsWith(`-${scene}.png`));
  if (!picture) throw new Error(`the tour has no scene ${scene}`);
  const file = fromRoot(`docs/${name}.webp`);
  await writeFile(file, await shrink(browser, await readFile(join(TOUR_PICTURES, picture))));
  console.log(file);
}
await browser.close();
