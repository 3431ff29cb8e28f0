/*
 * Registers three commands on the control channel that reach into the running services. Each
 * handler resolves its service only when a command arrives, so registering them does not need the
 * services to exist yet.
 */
import type { Registry } from '@corvantile/common/core/registry/registry';
import { CommonServiceKey } from '@corvantile/common/service-keys';
import type { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { gameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { service } from '@corvantile/framework/keys';
import type { Control } from '@corvantile/platform/control/control.types';
import { readBridge } from './bridge-readings';

type Operation = (...args: unknown[]) => unknown;

/** Lets a story play a game module: call a service, read the bridges, or bind a bridge that calls its page back. */
export function serveServiceCommands(control: Control, registry: Registry): void {
  control.handle('services.call', (key: string, method: string, ...args: unknown[]) =>
    registry.resolve(service<Record<string, Operation>>(key))[method]!(...args),
  );
  control.handle('bridge.read', () => {
    // Copied into an array, because sort works in place; ordering by name makes the answer
    // independent of the order of registration.
    const bridges = [...registry.resolve(CommonServiceKey.BridgeService).gameBridges];
    bridges.sort(([a], [b]) => a.localeCompare(b));
    return Promise.all(bridges.map(([name, bridge]) => readBridge(name, bridge)));
  });
  control.handle('bridge.bindCallingBack', (game: string, windowType: DesktopWindowTypeElectron) =>
    registry.resolve(CommonServiceKey.BridgeService).bootstrapWindowBridge(gameBridge(game, [windowType]), {
      // Passes the remaining arguments to the page's function and returns its result: callBack(f,
      // 1, 2) gives f(1, 2).
      callBack: (callback: Operation, ...args: unknown[]) => callback(...args),
    }),
  );
}
