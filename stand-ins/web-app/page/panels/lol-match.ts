import { callDesk } from '../desk';
import { element, type Panel } from '../panel';

interface MatchState {
  isClientRunning: boolean;
  mode?: string;
  scene?: string;
  time?: number;
  isPlaying: boolean;
}

const REFRESH_MS = 500;

function describe({ scene, time = -1 }: MatchState): string {
  if (time < 0) return scene ?? '–';
  return `${scene}, ${Math.floor(time / 60)}:${String(time % 60).padStart(2, '0')}`;
}

export const panel: Panel = {
  title: 'Play a LoL match',
  order: 19,
  async fill(card) {
    const showClient = card.fact('stand-in-client', 'Client');
    const showMoment = card.fact('match-moment', 'Match');
    let nextRefresh: number | undefined;
    async function refresh(): Promise<MatchState> {
      const state = await callDesk<MatchState>('lol.state');
      showClient(state.isClientRunning ? 'runs' : 'does not run');
      showMoment(describe(state));
      clearTimeout(nextRefresh);
      if (state.isPlaying) nextRefresh = setTimeout(() => void card.attempt(refresh), REFRESH_MS);
      return state;
    }
    const button = (id: string, label: string, command: string, args: () => unknown[] = () => []) =>
      card.button(id, label, () => callDesk(command, ...args()).finally(refresh));
    const choice = (id: string, ariaLabel: string, names: string[]) =>
      card.body.appendChild(element('select', { id, ariaLabel }, ...names.map((name) => new Option(name))));

    const { modes, scenes } = await callDesk<Record<'modes' | 'scenes', string[]>>('lol.choices');
    const mode = choice('match-mode', 'Mode', modes);
    const scene = choice('match-scene', 'Scene', scenes);
    button('open-scene', 'Go there', 'lol.open', () => [scene.value, mode.value]);
    card.body.append(element('br'));
    button('play-match', 'Play', 'lol.play', () => [1]);
    button('hurry-match', 'Play × 10', 'lol.play', () => [10]);
    button('pause-match', 'Pause', 'lol.pause');
    button('dodge-match', 'Dodge', 'lol.dodge');
    card.body.append(element('br'));
    button('start-client', 'Start the client', 'lol.startClient');
    button('quit-client', 'Quit it', 'lol.quitClient');
    button('crash-client', 'Crash it', 'lol.crashClient');
    // The page loads anew whenever the app changes its main window.
    const state = await refresh();
    mode.value = state.mode ?? mode.value;
    scene.value = state.scene ?? scene.value;
  },
};
