/*
 * Fills a card with the controls of a scripted match: two facts, two selects, and buttons that
 * send commands to the desk. After a command the state is read again, and while a match plays the
 * reading repeats on a timer. The caller adds its own buttons through the same helper, so they get
 * the same id prefix, command prefix and refresh.
 */
import { callDesk } from './desk';
import { type Card, element } from './panel';

interface MatchState {
  isClientRunning: boolean;
  mode?: string;
  scene?: string;
  clock?: string;
  isPlaying: boolean;
}

type AddButton = (id: string, label: string, command: string, args?: () => unknown[]) => void;

const REFRESH_MS = 500;

/** Steers a game's scripted match through the commands `<game>.…`. Every element's id begins with `prefix`. */
export async function showMatchControls(
  card: Card,
  { game, prefix }: { game: string; prefix: string },
  addOwnButtons: (button: AddButton) => void,
): Promise<void> {
  const showClient = card.fact(`${prefix}stand-in-client`, 'Client');
  const showMoment = card.fact(`${prefix}match-moment`, 'Match');
  let nextRefresh: number | undefined;
  async function refresh(): Promise<MatchState> {
    const state = await callDesk<MatchState>(`${game}.state`);
    showClient(state.isClientRunning ? 'runs' : 'does not run');
    showMoment([state.scene ?? '–', state.clock].filter(Boolean).join(', '));
    // A refresh after a button press replaces the pending timed one; otherwise two chains of
    // timers would run side by side.
    clearTimeout(nextRefresh);
    // The next round is set just while the match plays, so a paused match is not polled until a
    // button refreshes again. `attempt` shows a failing round in the card.
    if (state.isPlaying) nextRefresh = setTimeout(() => void card.attempt(refresh), REFRESH_MS);
    return state;
  }
  // `args` is called at the click, so it reads the selects as they stand then. `finally` refreshes
  // after a failed command too.
  const button: AddButton = (id, label, command, args = () => []) =>
    card.button(prefix + id, label, () => callDesk(`${game}.${command}`, ...args()).finally(refresh));
  const choice = (id: string, ariaLabel: string, names: string[]) =>
    card.body.appendChild(
      element('select', { id: prefix + id, ariaLabel }, ...names.map((name) => new Option(name))),
    );

  const { modes, scenes } = await callDesk<Record<'modes' | 'scenes', string[]>>(`${game}.choices`);
  const mode = choice('match-mode', 'Mode', modes);
  const scene = choice('match-scene', 'Scene', scenes);
  button('open-scene', 'Go there', 'open', () => [scene.value, mode.value]);
  card.body.append(element('br'));
  button('play-match', 'Play', 'play', () => [1]);
  button('hurry-match', 'Play × 10', 'play', () => [10]);
  button('pause-match', 'Pause', 'pause');
  addOwnButtons(button);
  // The page loads anew whenever the app changes its main window.
  const state = await refresh();
  // After a reload the selects take up the mode and scene of the current state, and keep their own
  // value where it names none.
  mode.value = state.mode ?? mode.value;
  scene.value = state.scene ?? scene.value;
}
