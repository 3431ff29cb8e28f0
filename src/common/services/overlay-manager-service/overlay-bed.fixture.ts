import type { GameManifest, WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { EventKey } from '@corvantile/framework/keys';
import { GAME_ID, overlayStage } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { ManifestRegistry } from '../../core/manifests/manifest-registry';
import { AppSettingsServiceImpl } from '../app-settings-service/app-settings-service.impl';
import { OverlayManagerServiceImpl } from './overlay-manager-service.impl';

export const OVERLAY_ENTRY: WindowConfig = {
  type: 'OVERLAY',
  URL: '/deadlock/overlay/doc',
  size: { width: 100, height: 100 },
};

/** The real overlay manager and settings over the scripted platform, with the overlay windows "a" and "b". */
export async function overlayBed({
  windows = {},
  gameIds = [GAME_ID],
  isReady = true,
}: Partial<GameManifest> & { isReady?: boolean } = {}) {
  const stage = overlayStage(tempFolder());
  const bed = testBed();
  const { bus, clock, own } = bed;
  const manifest: GameManifest = {
    game: 'deadlock',
    gameIds,
    version: '1.0.0',
    minDesktopVersion: '0.0.0',
    mainWindow: 'main',
    windows: { a: OVERLAY_ENTRY, b: OVERLAY_ENTRY, ...windows },
    hotkeys: {},
  };
  const manifests = new ManifestRegistry([manifest]);
  const manager = own(
    new OverlayManagerServiceImpl(bus, testEnv(), stage.platform, manifests, stage.runtime, clock),
  );
  const settings = own(new AppSettingsServiceImpl(bus, testEnv(), stage.runtime, clock, []));
  await settings.init();
  if (isReady) stage.platform.makeReady();

  /** A list that grows by the first payload of every such event. */
  const record = <Payload>(type: EventKey<[Payload, ...unknown[]]>): Payload[] => {
    const payloads: Payload[] = [];
    own(bus.addEventListener(type, (payload) => payloads.push(payload)));
    return payloads;
  };
  return { ...stage, ...bed, manifest, manager, settings, record, settle: () => clock.advance(0) };
}
