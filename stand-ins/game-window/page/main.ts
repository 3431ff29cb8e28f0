import type { ScreenState } from '@corvantile/corv-shared/desktop/types/game-script';
import { ask } from './ask';
import { forwardKeys, forwardMouse } from './input';
import { Picture } from './picture';

/**
 * The app answers twice a second. One that hangs or has died must leave no picture behind; but a story may be more
 * patient, as one that merely starves on a busy machine would make the picture flicker.
 */
const SILENCE_MS = Math.max(1500, Number(new URLSearchParams(location.search).get('patience')));
const RETRY_MS = 300;
const NOTHING_SEEN = -1;

const picture = new Picture();
forwardMouse(picture);
forwardKeys();

for (let seen = NOTHING_SEEN; ;) {
  try {
    const answer = ask<ScreenState & { scene: string }>('/screen', seen, AbortSignal.timeout(SILENCE_MS));
    const { version, game, scene, layers } = await answer;
    if (game) await picture.showScene(scene, game.bounds);
    await picture.showLayers(layers);
    document.title = `${game?.name ?? 'No game'} (stand-in)`;
    // For whoever takes a screenshot.
    Object.assign(document.body.dataset, { version, scene });
    seen = version;
  } catch {
    delete document.body.dataset.version;
    await picture.showLayers([]);
    await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    seen = NOTHING_SEEN;
  }
}
