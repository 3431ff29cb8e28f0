import type { InputOutcome, ScriptedMouse } from '@corvantile/corv-shared/desktop/types/game-script';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { ask } from './ask';
import type { Picture } from './picture';

const BUTTONS = ['left', 'middle', 'right'] as const;

/** Sends the mouse's actions in order. When moves pile up behind a slow answer, only the last is sent. */
export function forwardMouse(picture: Picture): void {
  const queue = new SerialQueue();
  let newest: ScriptedMouse | undefined;
  const forward = (event: MouseEvent, facts: Omit<ScriptedMouse, 'x' | 'y'>) => {
    event.preventDefault();
    const action = (newest = { ...facts, ...picture.pointOf(event) });
    void queue.add(async () => {
      if (action.type === 'move' && action !== newest) return;
      // Without the app, the game gets everything.
      const outcome = await ask<InputOutcome>('/mouse', action).catch(() => undefined);
      if (action.type === 'down' && outcome?.reachedGame !== false) picture.ping(action);
    });
  };
  addEventListener('mousemove', (event) => forward(event, { type: 'move' }));
  addEventListener('mousedown', (event) => forward(event, { type: 'down', button: BUTTONS[event.button] }));
  addEventListener('mouseup', (event) => forward(event, { type: 'up', button: BUTTONS[event.button] }));
  addEventListener('wheel', (event) => forward(event, { type: 'wheel', deltaY: event.deltaY }), {
    passive: false,
  });
  addEventListener('contextmenu', (event) => event.preventDefault());
}

/** The game keeps its focus while a person uses the web app's panels; only the held keys are let go. */
export function forwardKeys(): void {
  const queue = new SerialQueue();
  const held = new Set<number>();
  const send = (path: string, keyCode: number) => void queue.add(() => ask(path, keyCode)).catch(() => {});
  const release = (keyCode: number) => held.delete(keyCode) && send('/key-up', keyCode);
  addEventListener('keydown', (event) => {
    event.preventDefault();
    // On every system this is the Windows virtual-key code.
    const { keyCode } = event;
    if (!held.has(keyCode)) send('/key-down', keyCode);
    held.add(keyCode);
  });
  addEventListener('keyup', ({ keyCode }) => release(keyCode));
  addEventListener('blur', () => held.forEach(release));
}
