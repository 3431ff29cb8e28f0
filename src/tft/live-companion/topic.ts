/*
 * Registers the two controllers that follow a match and names the services each is built from, so
 * that a changed constructor has to be matched here.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common } from '@corvantile/common/service-keys';
import { TftServiceKey as Key } from '../service-keys';
import { TftLiveCompanionControllerImpl } from './live-companion-controller';
import { TftOverlayProfileControllerImpl } from './overlay-profile-controller';

/** What begins and ends with each match: its live data, the players' profiles, and the report of its start. */
export const liveCompanionTopic: GameTopic = {
  register(registry) {
    const { TftEventBus: Bus, TftClientStateService: ClientState } = Key;
    // The keys after the class stand in the order of its constructor's parameters, client state
    // before bus. The other controller takes its services as one object with named fields, hence
    // the factory below, which resolves them when it is called.
    registry.add(Key.TftOverlayProfileController, TftOverlayProfileControllerImpl, ClientState, Bus);
    registry.addFactory(
      Key.TftLiveCompanionController,
      () =>
        new TftLiveCompanionControllerImpl(registry.resolve(Bus), {
          clientState: registry.resolve(ClientState),
          auth: registry.resolve(Common.AuthService),
          data: registry.resolve(Key.TftDataService),
          preGame: registry.resolve(Key.TftPreGameDataService),
          histories: registry.resolve(Key.TftCompetitorsMatchHistoryService),
          liveData: registry.resolve(Key.TftLiveGameDataService),
          metrics: registry.resolve(Key.TftCurrentSummonerSpecificDataService),
          settings: registry.resolve(Common.AppSettingsService),
          bridge: registry.resolve(Key.TftDesktopBridgeService),
          analytics: registry.resolve(Key.TftAnalyticsService),
        }),
    );
  },
};
