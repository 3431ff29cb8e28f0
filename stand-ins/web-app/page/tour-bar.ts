/*
 * Adds a bar that steers a tour which runs behind the desk. Clicks only send commands. What the
 * bar shows comes from the state that is fetched after each command, and again every 400 ms until
 * the tour is idle. Each new state is compared with the one before it.
 */
import { callDesk } from './desk';
import { element } from './panel';
import type { TourState } from './tour-state';
import './tour-bar.css';

const REFRESH_MS = 400;
const INVITATION = 'One click signs you in and plays a whole match in about two minutes.';

/** Starts, pauses and steers the tours of `npm start`. It stays at the top of the window, however narrow that gets. */
export async function showTourBar(): Promise<void> {
  // Without the network there is no tour either.
  const first = await callDesk<TourState | null>('tour.state').catch(() => null);
  if (!first) return;
  let state = first;
  let nextRefresh: number | undefined;

  const send = (command: string, ...args: unknown[]) =>
    void callDesk(`tour.${command}`, ...args).then(refresh);
  const button = (id: string, label: string, onclick: () => void) =>
    element('button', { id, onclick }, label);
  // The status is read at the click: while playing this sends true, and while paused false, which
  // goes on.
  const pause = button('tour-pause', 'Pause', () => send('pause', state.status === 'playing'));
  const scenes = element('select', {
    id: 'tour-scene',
    ariaLabel: 'Scene',
    onchange: () => send('goTo', state.game, scenes.selectedIndex),
  });
  const caption = element('output', { id: 'tour-caption' });

  function show(next: TourState, before?: TourState): void {
    state = next;
    // Only what has changed, or the open list would close under the pointer.
    if (next.game !== before?.game) scenes.replaceChildren(...next.scenes.map((name) => new Option(name)));
    // New options reset the selection, so it is set again with them. Without an index, -1 selects
    // none.
    if (next.game !== before?.game || next.index !== before?.index) scenes.selectedIndex = next.index ?? -1;
    if (next.status !== before?.status) pause.textContent = next.status === 'paused' ? 'Go on' : 'Pause';
    scenes.hidden = !next.game;
    pause.hidden = next.status === 'idle';
    const text = next.caption ?? (next.status === 'idle' ? INVITATION : 'Getting ready…');
    if (caption.textContent !== text) caption.textContent = text;
    // A click refreshes too, while a timer may be waiting. Left alone, that timer would start a
    // second chain of refreshes beside this one.
    clearTimeout(nextRefresh);
    if (next.status !== 'idle') nextRefresh = setTimeout(() => void refresh(), REFRESH_MS);
  }
  async function refresh(): Promise<void> {
    // The old state is read only after the answer is there, so it is the one on show by then.
    show(await callDesk<TourState>('tour.state'), state);
  }

  const lol = button('tour-lol', '▶ LoL match', () => send('play', 'lol'));
  const tft = button('tour-tft', '▶ TFT match', () => send('play', 'tft'));
  document.body.prepend(element('nav', { id: 'tour' }, lol, tft, scenes, pause, caption));
  show(first);
}
