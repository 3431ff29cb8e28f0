/*
 * Builds the pieces of the staged game and wires them together: a folder of game files, the client
 * that works on it, the live API, the provider, the match history and the match that drives them
 * all by its tracks. Later pieces take earlier ones, so the order of creation matters.
 */
import type { StandInContext } from '../kit/stand-in-context';
import { MatchHistory } from './after-game/match-history';
import { GameClient, type Processes } from './client/game-client';
import { GameFolder } from './game-folder';
import { champSelectTrack } from './match/champ-select-track';
import { flowTrack } from './match/flow-track';
import { gameProcessTrack } from './match/game-process-track';
import { matchmakingTrack } from './match/matchmaking-track';
import { ScriptedMatch } from './match/scripted-match';
import { Chronicle } from './running-game/chronicle';
import { LiveApi } from './running-game/live-api';
import { Provider, type ProviderLine } from './running-game/provider';

export type LolGame = ReturnType<typeof installLolGame>;

/** League of Legends on this computer. Nothing runs until `client.start()` or `match.begin()`. */
export function installLolGame(
  { env, owned }: Pick<StandInContext, 'env' | 'owned'>,
  processes: Processes & ProviderLine,
) {
  // A disposable stack releases in reverse order: the match goes first and the folder last, after
  // everything that uses it.
  const folder = owned.use(new GameFolder());
  const client = owned.use(new GameClient(folder, processes));
  const liveApi = owned.use(new LiveApi(client.root));
  const provider = new Provider(processes, liveApi);
  const history = new MatchHistory(client);
  // A callback, because tracks need the facts of a match, and none exists yet at this point.
  const match = owned.use(
    new ScriptedMatch(client, (facts) => [
      flowTrack(facts, client),
      matchmakingTrack(facts, client),
      champSelectTrack(facts, client),
      gameProcessTrack(facts, folder, processes),
      liveApi.trackOf(new Chronicle(facts)),
      provider.trackOf(new Chronicle(facts)),
      history.trackOf(new Chronicle(facts)),
    ]),
  );
  // Points the app at the temporary folder in place of the computer's drives.
  env.PLATFORM_STAGED_DRIVES = folder.drives;
  env.GAME_ROOT_CERTIFICATE = client.root.certificate;
  return { folder, client, liveApi, provider, history, match };
}
