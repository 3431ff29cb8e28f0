import { createCapturePlatform } from './capture/create-capture-platform';
import { stagedCapturePlatform } from './capture/staged/staged-capture-platform';
import { SystemClock } from './clock/system-clock';
import { serveRuntimeCommands } from './control/runtime-commands';
import { SocketControl } from './control/socket-control';
import { createOverlayPlatform } from './overlay/create-overlay-platform';
import type { Platform } from './platform.types';
import type { BuildFacts } from './runtime/app.types';
import { createBrowserRuntime } from './runtime/browser-host/browser-runtime';
import { createSystem } from './system/create-system';

/**
 * The platform of the running app. Only a build made for the stand-ins knows the address of a control line, and the
 * folders in which they stage the capture helpers and the drives that games are installed on.
 */
export function createPlatform(
  build: BuildFacts,
  controlUrl: string | undefined,
  helperStage?: string,
  stagedDrives?: string,
): Platform {
  const clock = new SystemClock();
  const system = createSystem(controlUrl && stagedDrives);
  const control = controlUrl ? new SocketControl(controlUrl) : undefined;
  const runtime = createBrowserRuntime({ build, system, control });
  if (control) serveRuntimeCommands(control, runtime, clock);
  const capture =
    control && helperStage
      ? stagedCapturePlatform(helperStage, system.programs)
      : createCapturePlatform(system, runtime.app.paths.resources);
  return {
    runtime,
    overlay: createOverlayPlatform(runtime, system, control),
    system,
    capture,
    clock,
    control,
  };
}
