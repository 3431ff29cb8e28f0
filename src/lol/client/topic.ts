import { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { getLogger, LolLoggingCategory } from '../logging';
import { LolServiceKey as Key } from '../service-keys';
import { ClientConnection } from './client-connection';
import { ClientFollowers } from './flow/client-followers';
import { LolFlowServiceImpl } from './flow/lol-flow-service';
import { LolGamePathServiceImpl } from './game-folder/lol-game-path-service';
import { LolGameSettingsServiceImpl } from './game-settings/lol-game-settings-service';
import { LcuApiServiceImpl } from './rest/lcu-api-service.impl';
import { LcuSocketServiceImpl } from './socket/lcu-socket-service.impl';
import { LcuStateServiceImpl } from './state/lcu-state-service';
import { RiotSummonerServiceImpl } from './state/riot-summoner-service';

const logger = getLogger(LolLoggingCategory.LolLauncherController);

/** How long the app's start waits for the search for the game's folder, which goes on after that. */
const FOLDER_SEARCH_WAIT_MS = 1000;

/** The connection to the game client, its state, and the game's folder. */
export const clientTopic: GameTopic = {
  register(registry) {
    const { LolEventBus: Bus, LcuApiService: Api, LcuStateService: State } = Key;
    const { Clock, System } = CoreKey;
    registry.addFactory(
      Key.LocalApiAgent,
      () => new LocalApiAgent(registry.resolve(Common.EnvService).getConfig().gameRootCertificate),
    );
    registry.add(Api, LcuApiServiceImpl, Key.LocalApiAgent, Clock);
    registry.add(Key.LcuSocketService, LcuSocketServiceImpl, Bus, Api, Key.LocalApiAgent, Clock);
    registry.add(Key.RiotSummonerService, RiotSummonerServiceImpl, Bus);
    registry.add(
      State,
      LcuStateServiceImpl,
      Bus,
      Api,
      Key.RiotSummonerService,
      Clock,
      Key.LolStaticDataService,
      Key.GameDataPoller,
      Common.GameManagerService,
    );
    registry.add(Key.ClientConnection, ClientConnection, Api, State, Key.LcuSocketService, System);
    registry.add(Key.ClientFollowers, ClientFollowers);
    registry.add(Key.LolGameSettingsService, LolGameSettingsServiceImpl, Common.AppSettingsService, System);
    registry.add(
      Key.LolFlowService,
      LolFlowServiceImpl,
      Bus,
      State,
      Key.ClientFollowers,
      Key.RiotSummonerService,
      Key.LolGameSettingsService,
      System,
    );
    registry.add(
      Key.LolGamePathService,
      LolGamePathServiceImpl,
      Bus,
      Common.AppSettingsService,
      Common.GameManagerService,
      Key.LolGameSettingsService,
      System,
      Clock,
    );
  },

  async start(registry) {
    const search = registry.resolve(Key.LolGamePathService).start();
    await withTimeLimit(registry.resolve(CoreKey.Clock), FOLDER_SEARCH_WAIT_MS, search).catch(
      (error: unknown) => logger.warn('Starting without waiting any longer for the game folder', error),
    );
  },
};
