import type { Control } from '../control/control.types';
import type { Runtime } from '../runtime/runtime.types';
import type { System } from '../system/system.types';
import type { OverlayPlatform } from './overlay-platform.types';
import { ScriptedOverlayPlatform } from './scripted/scripted-overlay-platform';
import { createWindowsOverlayPlatform } from './windows/windows-overlay-platform';

/** The platform of the running app. With a control line its games are the stand-ins'; real ones exist only on Windows. */
export function createOverlayPlatform(
  runtime: Runtime,
  system: System,
  control: Control | undefined,
): OverlayPlatform {
  if (!control && system.platform === 'win32') return createWindowsOverlayPlatform(runtime, system.programs);
  const platform = new ScriptedOverlayPlatform(runtime).makeReady();
  for (const [verb, command] of Object.entries(platform.script)) control?.handle(`overlay.${verb}`, command);
  control?.notify('overlay.ready');
  return platform;
}
