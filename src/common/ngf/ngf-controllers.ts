import { NGFGameFeaturesKey as Feature } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonServiceKey as Key, CoreKey } from '../service-keys';
import { NGFGameWindowOCRControllerImpl } from './game-window-ocr/ngf-game-window-ocr.impl';
import { NGFGepEventsUploadControllerImpl } from './gep-events-upload/ngf-gep-events-upload-controller.impl';
import type { CreateNGFController } from './ngf-feature.types';
import { NGFOverlayControllerImpl } from './overlay/ngf-overlay-controller.impl';
import { NGFShowBuildsControllerImpl } from './show-builds/ngf-show-builds-controller.impl';
import { NGFWindowControllerImpl } from './window-flow/ngf-window-controller.impl';

const controllers = new Map<string, CreateNGFController>([
  [Feature.GAME_START_WINDOW_FLOW, (context) => new NGFWindowControllerImpl(context)],
  [Feature.GAME_START_SHOW_BUILDS, (context) => new NGFShowBuildsControllerImpl(context)],
  [Feature.GAME_WINDOW_OCR, (context) => new NGFGameWindowOCRControllerImpl(context)],
  [
    Feature.IN_GAME_OVERLAY,
    ({ manifest, feature, registry }) =>
      new NGFOverlayControllerImpl(
        manifest,
        feature,
        registry.resolve(Key.CommonEventBus),
        registry.resolve(Key.AppSettingsService),
        registry.resolve(Key.OverlayManagerService),
        registry.resolve(CoreKey.Clock),
      ),
  ],
  [Feature.GEP_EVENTS_UPLOAD, (context) => new NGFGepEventsUploadControllerImpl(context)],
]);

/** Every feature that a manifest can switch on, by its key in `features`. */
export const ngfControllers: ReadonlyMap<string, CreateNGFController> = controllers;

/** Whether the feature brings the main window up once a run, and so is only for a game that begins. */
export const isLaunchFlow = (feature: string) =>
  feature === Feature.GAME_START_WINDOW_FLOW || feature === Feature.GAME_START_SHOW_BUILDS;

/** Adds a feature for the launchers that are made afterwards. */
// @unused
export function registerNgfController(key: string, create: CreateNGFController): void {
  if (controllers.has(key)) throw new Error(`ngf ${key} controller already defined`);
  controllers.set(key, create);
}
