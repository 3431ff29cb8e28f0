import { join } from 'node:path';
import { realTime } from '../../runtime/browser-host/real-time';
import type { Runtime } from '../../runtime/runtime.types';
import type { Programs } from '../../system/programs/programs.types';
import { LocalOverlayPlatform } from '../local-overlay-platform';
import { windowsGames } from './windows-games';
import { WindowsPresenter } from './windows-presenter';

/** The games of this PC, and layered windows over them. The watch for games lasts as long as the process. */
export function createWindowsOverlayPlatform(runtime: Runtime, programs: Programs): LocalOverlayPlatform {
  const script = (name: string) => join(runtime.app.appFolder, name);
  const openPresenter = () => new WindowsPresenter(programs, script('presenter-script.js'), realTime);
  const platform = new LocalOverlayPlatform(runtime, openPresenter, realTime).makeReady();
  const onFailure = (error: unknown) => platform.overlay?.emit('error', 'the watch for games failed', error);
  windowsGames(script('game-watch-script.js'), realTime, onFailure)(platform.games);
  return platform;
}
