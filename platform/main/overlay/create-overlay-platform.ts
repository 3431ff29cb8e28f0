import type { Control } from '../control/control.types';
import type { Runtime } from '../runtime/runtime.types';
import type { OverlayPlatform } from './overlay-platform.types';
import { ScriptedOverlayPlatform } from './scripted/scripted-overlay-platform';

/** The platform of the running app. Its games come from the stand-ins: without a control line it never sees one. */
export function createOverlayPlatform(runtime: Runtime, control: Control | undefined): OverlayPlatform {
  const platform = new ScriptedOverlayPlatform(runtime).makeReady();
  for (const [verb, command] of Object.entries(platform.script)) control?.handle(`overlay.${verb}`, command);
  control?.notify('overlay.ready');
  return platform;
}
