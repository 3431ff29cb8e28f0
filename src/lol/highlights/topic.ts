/*
 * Wires the highlights feature into the app's service registry and sets it going. Registration
 * ties each key to a class, or to a factory, and names the keys of what it depends on. Starting
 * then resolves the services that act by themselves: the default folder goes to the settings,
 * clips get their protocol, the store tidies up, and the weekly reports begin to run.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LolServiceKey as Key } from '../service-keys';
import { LolPostGameHighlightsServiceImpl } from './judging/final-highlights-service';
import { clipSchemeHandler } from './library/clip-scheme';
import { createHighlightsBridge } from './library/highlights-bridge';
import { LolGameHighlightsManagerServiceImpl } from './library/highlights-manager';
import { LolGameHighlightsServiceImpl } from './recording/highlights-service';
import { PostGameHighlightsStore } from './store/clip-files';
import { LoLPostGameHighlightsSettingsImpl } from './store/highlight-settings';
import { LolGameHighlightsDbServiceImpl } from './store/highlights-db';
import { WeeklyReportMaker } from './weekly/report-maker';
import { LolWeeklyHighlightsReportsControllerImpl } from './weekly/weekly-reports-controller';

const { AppSettingsService: Settings, VideoCaptureService: Capture } = Common;
const { LolGameHighlightsDbService: Db, LolHighlightSettingsService: Folders } = Key;
const { LolGameHighlightsService: Recording, LolGameHighlightsManagerService: Manager } = Key;

/** Clips of the player's fights: recorded during a match, stored after it, and served to the web app. */
export const highlightsTopic: GameTopic = {
  register(registry) {
    const { LolEventBus: Bus, PostGameHighlightsStore: Files } = Key;
    const { Clock } = CoreKey;
    // The keys after the class stand for its constructor's arguments, so their order has to follow
    // the constructor.
    registry.add(Db, LolGameHighlightsDbServiceImpl, Settings, Clock);
    registry.add(Folders, LoLPostGameHighlightsSettingsImpl, Settings, Common.LocalStoreService);
    registry.add(Files, PostGameHighlightsStore, Capture, Folders, Db, Clock);
    registry.add(
      Recording,
      LolGameHighlightsServiceImpl,
      Capture,
      Settings,
      Bus,
      Key.LcuStateService,
      Db,
      Files,
      Folders,
      Clock,
    );
    registry.add(Manager, LolGameHighlightsManagerServiceImpl, Db, Files);
    // A factory, because this constructor takes its services as one object and a path besides,
    // which a plain list of keys cannot express.
    registry.addFactory(Key.LolPostGameHighlightsService, () => {
      const services = {
        recording: registry.resolve(Recording),
        staticData: registry.resolve(Key.LolStaticDataService),
        db: registry.resolve(Db),
        manager: registry.resolve(Manager),
        files: registry.resolve(Files),
      };
      return new LolPostGameHighlightsServiceImpl(
        services,
        registry.resolve(CoreKey.Runtime).app.paths.resources,
      );
    });
    // Matches the constructor of WeeklyReportMaker, which takes the database, the lists and the
    // clock in this order.
    registry.add(Key.WeeklyReportMaker, WeeklyReportMaker, Db, Manager, Clock);
    registry.add(
      Key.LolWeeklyHighlightsReportsController,
      LolWeeklyHighlightsReportsControllerImpl,
      Settings,
      Common.AppStateStorage,
      Common.WindowsManagerService,
      Common.AuthService,
      Bus,
      CoreKey.MainEventBus,
      Key.WeeklyReportMaker,
      Key.LolLcStatusService,
      Common.GameManagerService,
      Clock,
    );
    // The bridge comes from a function and not from a class, so it is built by a factory too.
    registry.addFactory(Key.LolHighlightsBridge, () =>
      createHighlightsBridge(
        registry.resolve(Manager),
        registry.resolve(Db),
        registry.resolve(Recording),
        registry.resolve(Settings),
      ),
    );
  },

  start(registry) {
    const folders = registry.resolve(Folders);
    // The default path is known only at run time, so it is added to the default settings here, and
    // left out when there is none.
    if (folders.defaultStoragePath)
      registry
        .resolve(Settings)
        .connectDefaultSettings({ [LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH]: folders.defaultStoragePath });
    // The handler gets the database and the folders, as it has to find a clip's record and the
    // place of its file.
    registry
      .resolve(Common.BridgeService)
      .bootstrapWindowProtocol(Game.LOL, clipSchemeHandler(registry.resolve(Db), folders));
    // Not awaited, because start is synchronous and must not hold up the app for work on the disk.
    // What follows may therefore run before the tidying has ended.
    void registry.resolve(Key.PostGameHighlightsStore).tidyUpAfterKill();
    registry.resolve(Key.LolWeeklyHighlightsReportsController).run();
  },
};
