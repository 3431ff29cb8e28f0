/*
 * Gives the panel its table of commands over one game client and its match. Most entries pass
 * straight on to the match, the client or its server. `lol.open` has a path of its own: it ends a
 * running game where needed, begins a match and stops at waypoints on its way to the wanted scene.
 * The toggles keep their state in different places: the store's in this closure, the quirks on the
 * match, the withheld names on the client.
 */
import { setTimeout as delay } from 'node:timers/promises';
import type { GraphqlBackends } from '../backends/graphql-backends';
import type { LolGame } from './lol-game';
import { type ModeName, MODES } from './match/modes';
import { MASQUERADE } from './match/quirks';
import { clockOf, type Scene, scenesOf } from './match/script';

/** What the app must have seen to make sense of a later scene. It asks the game once a second. */
const WAYPOINTS: Scene[] = ['lobby', 'locked-in', 'loading', 'live', 'augment-offer', 'victory'];
/**
 * Two of the app's polls fit into each stop.
 */
const WAYPOINT_MS = 2000;

/** What the web app's panel "LoL match" can do. */
export function lolPanelCommands({ client, match }: LolGame, { site: backends }: GraphqlBackends) {
  let isStoreDown = false;

  /** No client goes from a running game straight into the next lobby. */
  async function finishRunningMatch(): Promise<void> {
    if (!match.scene) return;
    const { scenes, time } = match.current;
    // A match still before `game-start`, or already at `end-of-game`, needs no ending first.
    if (time < scenes['game-start'] || time >= scenes['end-of-game']) return;
    await match.advanceTo('end-of-game');
    await delay(WAYPOINT_MS);
  }

  return {
    'lol.state': () => ({
      isClientRunning: client.isRunning,
      mode: match.modeName,
      scene: match.scene,
      clock: match.scene && match.current.time >= 0 ? clockOf(match.current.time) : undefined,
      isPlaying: match.isPlaying,
    }),
    'lol.choices': () => ({ modes: Object.keys(MODES), scenes: Object.keys(scenesOf(MODES.ranked)) }),
    async 'lol.open'(scene: Scene, mode: ModeName) {
      if (!match.isAhead(scene, mode)) {
        await finishRunningMatch();
        await match.begin(mode);
      }
      // Read only now, since a `begin` above changes which match is current.
      const { scenes, time } = match.current;
      // A waypoint at the present time counts, the target itself doesn't: from a fresh lobby, the
      // lobby too gets its two seconds.
      for (const waypoint of WAYPOINTS.filter(
        (name) => time <= scenes[name] && scenes[name] < scenes[scene],
      )) {
        await match.advanceTo(waypoint);
        await delay(WAYPOINT_MS);
      }
      await match.advanceTo(scene);
    },
    'lol.play': (speed: number) => void match.play(speed).catch(console.error),
    'lol.pause': () => match.pause(),
    'lol.dodge': () => match.dodge(),
    'lol.startClient': () => client.start(),
    'lol.quitClient': () => client.quit(),
    'lol.crashClient': () => client.crash(),
    'lol.cutSocket': () => client.server.dropSockets(),
    'lol.masquerade': () => void (match.quirks = match.quirks === MASQUERADE ? {} : MASQUERADE),
    'lol.failStore'() {
      isStoreDown = !isStoreDown;
      if (isStoreDown) backends.misbehave('refuse', '/lol/static');
      else backends.behave();
    },
    'lol.withholdNames': () => void (client.withholdsNames = !client.withholdsNames),
  };
}
