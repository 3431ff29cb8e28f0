/*
 * Registers the session source and the client state service that follows it. The source needs a
 * factory, because its agent is built from a certificate in the environment's configuration, while
 * the service is listed with the keys of what it needs.
 */
import { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { TftServiceKey as Key } from '../service-keys';
import { TftClientStateServiceImpl } from './client-state-service.impl';
import { LogAndLauncher } from './own-source/log-and-launcher';

/** The session: phase, queue, player and version. */
export const clientTopic: GameTopic = {
  register(registry) {
    registry.addFactory(Key.TftSessionSource, () => {
      const { gameRootCertificate } = registry.resolve(Common.EnvService).getConfig();
      const agent = new LocalApiAgent(gameRootCertificate);
      return new LogAndLauncher(
        agent,
        registry.resolve(CoreKey.Clock),
        registry.resolve(CoreKey.System).gameFiles,
      );
    });
    // The keys stand in the order of the constructor's parameters: games, bus, provider, clock,
    // source.
    registry.add(
      Key.TftClientStateService,
      TftClientStateServiceImpl,
      Common.GameManagerService,
      Key.TftEventBus,
      Common.GameEventService,
      CoreKey.Clock,
      Key.TftSessionSource,
    );
  },
};
