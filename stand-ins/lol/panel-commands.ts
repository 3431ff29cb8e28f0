import type { LolGame } from './lol-game';
import { type ModeName, MODES } from './match/modes';
import { scenesOf } from './match/script';
import type { Moment } from './match/scripted-match';

function clockOf(time: number): string | undefined {
  return time < 0 ? undefined : `${Math.floor(time / 60)}:${String(time % 60).padStart(2, '0')}`;
}

/** What the web app's panel "LoL match" can do. */
export function lolPanelCommands({ client, match }: LolGame) {
  return {
    'lol.state': () => ({
      isClientRunning: client.isRunning,
      mode: match.modeName,
      scene: match.scene,
      clock: match.scene && clockOf(match.current.time),
      isPlaying: match.isPlaying,
    }),
    'lol.choices': () => ({ modes: Object.keys(MODES), scenes: Object.keys(scenesOf(MODES.ranked)) }),
    'lol.open': (moment: Moment, mode: ModeName) => match.open(moment, mode),
    'lol.play': (speed: number) => void match.play(speed).catch(console.error),
    'lol.pause': () => match.pause(),
    'lol.dodge': () => match.dodge(),
    'lol.startClient': () => client.start(),
    'lol.quitClient': () => client.quit(),
    'lol.crashClient': () => client.crash(),
  };
}
