/*
 * Runs a minimal subclass against a scripted overlay, before and after the platform is ready, and
 * compares the manager's count with what the platform still holds.
 */
import {
  GAME_ID,
  KEY,
  overlayStage,
  platformHotkey,
} from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { expect, it, vi } from 'vitest';
import { getLogger } from '../../core/logger/logger';
import { BaseDynamicHotkeysManager } from './base-dynamic-hotkeys-manager';

it('counts only what the platform accepted, and forgets everything in the end', () => {
  const { platform, script } = overlayStage();
  const manager = new (class extends BaseDynamicHotkeysManager {
    protected readonly gameIds = [GAME_ID];
  })({ getHotkeys: () => platform.overlay?.hotkeys }, getLogger());
  const register = (name: string, keyCode = KEY.G) =>
    manager.registerHotkey(platformHotkey(name, keyCode), vi.fn());
  // There is no hotkeys API yet, so the registration is refused and leaves no name to remove.
  expect([register('early'), manager.unregisterAllHotkeys()]).toEqual([false, 0]);

  platform.makeReady();
  expect([register('a'), register('refused', NaN), register('b'), register('c')]).toEqual([
    true,
    false,
    true,
    true,
  ]);
  const unregister = vi.spyOn(platform.scripted.overlay.hotkeys, 'unregister');
  // One failure: the name stays counted, so it can be tried again.
  unregister.mockThrowOnce(new Error('busy'));
  expect([manager.unregisterHotkey('a'), manager.getRegisteredHotkeysCount()]).toEqual([false, 3]);

  unregister.mockThrowOnce(new Error('busy'));
  // Of three names, `a` fails and two are removed. All are forgotten, though the platform still
  // holds `a`.
  expect([manager.unregisterAllHotkeys(), manager.getRegisteredHotkeysCount()]).toEqual([2, 0]);
  expect(script.inspect().hotkeys).toEqual(['a']);
});
