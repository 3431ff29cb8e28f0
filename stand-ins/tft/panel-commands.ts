import { setTimeout as delay } from 'node:timers/promises';
import { type ModeName, QUEUES, ROUND_SECONDS, ROUNDS, type Scene, SCENES } from './match/script';
import type { TftGame } from './tft-game';

/** The app opens its overlay while the game loads, and a notice that comes earlier reaches no page. */
const LOADING_MS = 3000;

/** What the web app's panel "Play a TFT match" can do. */
export function tftPanelCommands({ program, match }: TftGame) {
  return {
    'tft.state': () => ({
      isClientRunning: program.isRunning,
      mode: match.modeName,
      scene: match.scene,
      clock: match.scene && ROUNDS[Math.floor(match.current.time / ROUND_SECONDS)],
      isPlaying: match.isPlaying,
    }),
    'tft.choices': () => ({ modes: Object.keys(QUEUES), scenes: Object.keys(SCENES) }),
    async 'tft.open'(scene: Scene, mode: ModeName) {
      if (!match.isAhead(scene, mode)) await match.begin(mode);
      if (match.current.time < SCENES.loading && SCENES[scene] > SCENES.loading) {
        await match.advanceTo('loading');
        await delay(LOADING_MS);
      }
      await match.advanceTo(scene);
    },
    'tft.play': (speed: number) => void match.play(speed).catch(console.error),
    'tft.pause': () => match.pause(),
    'tft.quit': () => match.quit(),
  };
}
