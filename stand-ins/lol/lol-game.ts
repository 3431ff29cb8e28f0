import type { StandInContext } from '../kit/stand-in-context';
import { GameClient, type Processes } from './client/game-client';
import { GameFolder } from './game-folder';
import { champSelectTrack } from './match/champ-select-track';
import { flowTrack } from './match/flow-track';
import { gameProcessTrack } from './match/game-process-track';
import { matchmakingTrack } from './match/matchmaking-track';
import { ScriptedMatch } from './match/scripted-match';

export type LolGame = ReturnType<typeof installLolGame>;

/** League of Legends on this computer. Nothing runs until `client.start()` or `match.begin()`. */
export function installLolGame({ env, owned }: Pick<StandInContext, 'env' | 'owned'>, processes: Processes) {
  const folder = owned.use(new GameFolder());
  const client = owned.use(new GameClient(folder, processes));
  const match = owned.use(
    new ScriptedMatch(client, (facts) => [
      flowTrack(facts, client),
      matchmakingTrack(facts, client),
      champSelectTrack(facts, client),
      gameProcessTrack(facts, folder, processes),
    ]),
  );
  env.PLATFORM_STAGED_DRIVES = folder.drives;
  env.GAME_ROOT_CERTIFICATE = client.root.certificate;
  return { folder, client, match };
}
