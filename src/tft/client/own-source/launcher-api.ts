/*
 * Reads the running launcher's address and credentials from its lockfile, asks its local API for
 * the player's alias and the region side by side, and gives both as items shaped like the
 * provider's own. A failure at any step rejects the whole call, and LogAndLauncher then asks again
 * later.
 */
import { readFile } from 'node:fs/promises';
import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import { basicAuthorization, parseLockfile } from '@corvantile/common/core/local-api/local-api-credentials';
import { FetchMethod, requestLocalApi } from '@corvantile/common/core/local-api/request-local-api';
import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import type { Timers } from '@corvantile/framework/time/waits';
import type { GameFiles } from '@corvantile/platform/system/game-files';
import type { TftGepSourceItem } from '../provider';

const LOCKFILE = '%LOCALAPPDATA%\\Riot Games\\Riot Client\\Config\\lockfile';

/** Who plays, by the game's launcher. Rejects when it does not run, is not trusted or does not know yet. */
export async function askLauncher(
  agent: LocalApiAgent,
  clock: Timers,
  gameFiles: GameFiles,
): Promise<TftGepSourceItem[]> {
  // Read anew at each call, so that a later try finds the port and credentials of a launcher
  // started since.
  const credentials = parseLockfile(await readFile(gameFiles.locate(LOCKFILE), 'utf8'));
  if (!credentials) throw new Error('the lockfile is not whole');
  const ask = (path: string) =>
    requestLocalApi(agent, clock, {
      host: credentials.address,
      port: credentials.port,
      path,
      method: FetchMethod.GET,
      headers: { Authorization: basicAuthorization(credentials) },
    });
  const [aliases, locale] = await Promise.all([
    ask('/player-account/aliases/v1/active'),
    ask('/riotclient/region-locale'),
  ]);
  // The alias may come in a list or bare. An empty list gives undefined, which the check below
  // turns away.
  const alias: unknown = Array.isArray(aliases) ? aliases[0] : aliases;
  if (!isPlainRecord(alias) || !alias.game_name || !isPlainRecord(locale))
    throw new Error('nobody is signed in');
  const { game_name, tag_line } = alias;
  return [
    { feature: 'summoner_info', key: 'player_info', value: { game_name, tag_line } },
    { feature: 'summoner_info', key: 'region', value: locale.region },
  ];
}
