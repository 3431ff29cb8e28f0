/*
 * Starts the game's program when loading begins and ends it two seconds after the game is over.
 * Losing the connection ends the program as well, and regaining it launches the program again.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { OwLiveGameFeatures } from '@corvantile/game-lol/live-data/provider-data';
import type { Track } from '../../scripted-games/match-timeline';
import type { Processes } from '../client/game-client';
import type { GameFolder } from '../game-folder';
import type { Match } from './script';

const GAME_WINDOW = { bounds: { x: 0, y: 0, width: 1920, height: 1080 } };

/** The game is a program of its own, which the client starts for each match. */
export function gameProcessTrack({ scenes, gameId }: Match, folder: GameFolder, processes: Processes): Track {
  let isRunning = false;
  const launch = () => {
    isRunning = true;
    // Read at launch, so a game reinstalled elsewhere in the meantime starts from its new path.
    const path = `${folder.path}\\Game\\League of Legends.exe`;
    return processes.launchGame({
      classId: OwGameId.LCU,
      name: 'League of Legends',
      path,
      commandLine: `"${path}" "-GameID=${gameId}"`,
      features: Object.values(OwLiveGameFeatures),
      window: GAME_WINDOW,
    });
  };
  // Can be called at any time: it does nothing unless the game runs. The flag falls before the
  // wait, so a second call during the exit does not ask for another.
  const end = async () => {
    if (!isRunning) return;
    isRunning = false;
    await processes.exitGame(OwGameId.LCU);
  };
  return {
    cues: [
      [scenes.loading, launch],
      [scenes['game-over'] + 2, end],
    ],
    connectionChanged: (isConnected) => (isConnected ? launch() : end()),
    end,
  };
}
