import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import type { GameBridgeKey } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { BridgedServiceKey } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { Channel } from '@corvantile/framework/bridge/channels';
import { dispose } from '@corvantile/framework/disposable';
import { service } from '@corvantile/framework/keys';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Page } from '@corvantile/platform/runtime/page.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { SchemeHandler } from '@corvantile/platform/runtime/web.types';
import type { Registry } from '../../core/registry/registry';
import { CommonServiceKey, CoreKey } from '../../service-keys';
import type { EnvService } from '../env-service/env-service.types';
import { HangWatch, type StuckWindow } from './hang-watch';
import { PageConnection } from './page-connection';
import { writePageLog } from './page-logs';
import { forwardPageReport } from './page-reports';
import { reportStuckWindow } from './stuck-window-report';
import type { WindowsBridgeService } from './windows-bridge-service.types';

const BRIDGED_KEYS: ReadonlySet<string> = new Set(Object.values(BridgedServiceKey));

export class WindowsBridgeServiceImpl implements WindowsBridgeService, Disposable {
  readonly #bridgesResolvers = new Map<string, object>();
  readonly #protocolResolvers = new Map<string, SchemeHandler>();
  readonly #connections = new Map<Page, { connection: PageConnection; owned: DisposableStack }>();
  /** Of each page's last document, whose last calls come after it has gone. */
  readonly #ended = new WeakMap<Page, PageConnection>();
  readonly #owned = new DisposableStack();
  readonly #registry: Registry;
  readonly #runtime: Runtime;
  readonly #clock: Clock;
  readonly #appOrigin: string;

  constructor(registry: Registry, runtime: Runtime, clock: Clock, env: EnvService) {
    this.#registry = registry;
    this.#runtime = runtime;
    this.#clock = clock;
    this.#appOrigin = new URL(env.getConfig().appOrigin).origin;
  }

  get gameBridges(): ReadonlyMap<string, object> {
    return this.#bridgesResolvers;
  }

  init(): void {
    const { messages, web } = this.#runtime;
    const of = (page: Page) => this.#connectionOf(page);
    [
      messages.handleSync(Channel.ServiceRequest, (page, key) =>
        of(page).functions.cloneFunctions(this.#service(String(key))),
      ),
      messages.handleSync(Channel.GameBridgeRequest, (page, game, type) =>
        of(page).functions.cloneMembers(this.#bridgesResolvers.get(`${game}-${type}`) ?? {}),
      ),
      messages.handle(Channel.CallRequest, (page, number, ...args) =>
        this.#holderOf(page, number as number).serveCall(number as number, args),
      ),
      messages.on(Channel.CallAnswer, (page, id, result, failure) =>
        of(page).takeAnswer(id, result, failure),
      ),
      messages.on(Channel.Release, (page, number) => of(page).functions.release(number as number)),
      messages.on(Channel.PageLog, (_page, key, level, ...args) => writePageLog(key, level, args)),
      messages.on(Channel.ErrorReport, (_page, json) => forwardPageReport(json)),
      web.handleAppScheme((request) => this.#serveAppScheme(request)),
      new HangWatch(this.#runtime, this.#clock, (stuck) => void this.#recoverStuckWindow(stuck)),
    ].forEach((part) => this.#owned.use(part));
  }

  bootstrapWindowBridge<Contract extends object>(
    { game, windowTypes }: GameBridgeKey<Contract>,
    bridge?: NoInfer<Contract>,
  ): void {
    for (const windowType of windowTypes) {
      if (bridge) this.#bridgesResolvers.set(`${game}-${windowType}`, bridge);
      else this.#bridgesResolvers.delete(`${game}-${windowType}`);
    }
  }

  bootstrapWindowProtocol(game: string, handler: SchemeHandler): void {
    this.#protocolResolvers.set(game, handler);
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
    for (const { owned } of this.#connections.values()) dispose(owned);
  }

  /** A key that no bridge script asks for gets the same answer whether it exists or not. */
  #service(key: string): object {
    if (!BRIDGED_KEYS.has(key)) throw new Error(`unknown service "${key}"`);
    return this.#registry.resolve(service<object>(key));
  }

  #connectionOf(page: Page): PageConnection {
    const known = this.#connections.get(page);
    if (known) return known.connection;
    const connection = new PageConnection(page, this.#runtime.messages, this.#clock);
    if (page.isDestroyed()) return connection;
    const owned = new DisposableStack();
    owned.use(connection);
    owned.defer(() => {
      this.#connections.delete(page);
      this.#ended.set(page, connection);
    });
    for (const end of ['navigated', 'process-gone', 'destroyed'] as const)
      owned.use(page.on(end, () => owned.dispose()));
    this.#connections.set(page, { connection, owned });
    return connection;
  }

  #holderOf(page: Page, number: number): PageConnection {
    const ended = this.#ended.get(page);
    return ended?.functions.get(number) ? ended : this.#connectionOf(page);
  }

  async #serveAppScheme(request: Request): Promise<Response> {
    const handler = this.#protocolResolvers.get(new URL(request.url).host);
    if (!handler) return new Response('Not found', { status: 404 });
    const response = await handler(request);
    const withCorsOrigin = new Response(response.body, response);
    withCorsOrigin.headers.set('Access-Control-Allow-Origin', this.#appOrigin);
    return withCorsOrigin;
  }

  async #recoverStuckWindow(stuck: StuckWindow): Promise<void> {
    const { window, windowKey } = stuck;
    const registry = this.#registry;
    await reportStuckWindow(stuck, this.#runtime.app, this.#clock);
    window.destroy();
    if (!windowKey || this.#owned.disposed) return;
    if (
      registry.resolve(CoreKey.Manifests).getWindowConfigByKey(windowKey)?.type ===
      DesktopWindowTypeElectron.OVERLAY
    ) {
      registry
        .resolve(CommonServiceKey.CommonEventBus)
        .dispatchEvent(DesktopEventBusKeys.OVERLAY_WINDOW_STUCK, { windowKey });
    } else {
      registry.resolve(CommonServiceKey.WindowsManagerService).restoreUnasked(windowKey);
    }
  }
}
