/*
 * Connects the pages' messages to the main process: requests for services and game bridges, calls
 * and their answers, logs, error reports and the app scheme. Every message that concerns functions
 * goes through the connection of the document that sent it, which holds that document's function
 * numbers and waiting calls. Games register their bridges and scheme handlers here, and these are
 * looked up at each request. Windows that the hang watch names are reported, destroyed and then
 * restored or announced.
 */
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import type { GameBridgeKey } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { BridgedServiceKey } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { Channel } from '@corvantile/framework/bridge/channels';
import { service } from '@corvantile/framework/keys';
import type { Clock } from '@corvantile/framework/time/clock';
import type { PageDocument } from '@corvantile/platform/runtime/page-document';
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
  /**
   * Keyed by game and window type. A bridge for "lol" with the types LC and MAIN is stored twice,
   * as "lol-LC" and "lol-MAIN".
   */
  readonly #bridgesResolvers = new Map<string, object>();
  readonly #protocolResolvers = new Map<string, SchemeHandler>();
  /**
   * Weak, so that a connection lasts as long as its document is in use and a late call from an
   * ended document still finds its functions.
   */
  readonly #connections = new WeakMap<PageDocument, PageConnection>();
  readonly #owned = new DisposableStack();
  readonly #registry: Registry;
  readonly #runtime: Runtime;
  readonly #clock: Clock;
  readonly #appOrigin: string;

  constructor(registry: Registry, runtime: Runtime, clock: Clock, env: EnvService) {
    this.#registry = registry;
    this.#runtime = runtime;
    this.#clock = clock;
    // Cuts off any path or closing slash, since the browser compares the CORS header with a bare
    // origin.
    this.#appOrigin = new URL(env.getConfig().appOrigin).origin;
  }

  get gameBridges(): ReadonlyMap<string, object> {
    return this.#bridgesResolvers;
  }

  init(): void {
    const { messages, web } = this.#runtime;
    const of = (document: PageDocument) => this.#connectionOf(document);
    // The keys, numbers and arguments come from the page as they are. A game bridge that is not
    // registered is answered with an empty object, not an error.
    [
      messages.handleSync(Channel.ServiceRequest, (document, key) =>
        of(document).functions.cloneFunctions(this.#service(String(key))),
      ),
      messages.handleSync(Channel.GameBridgeRequest, (document, game, type) =>
        of(document).functions.cloneMembers(this.#bridgesResolvers.get(`${game}-${type}`) ?? {}),
      ),
      messages.handle(Channel.CallRequest, (document, number, ...args) =>
        of(document).serveCall(number as number, args),
      ),
      messages.on(Channel.CallAnswer, (document, id, result, failure) =>
        of(document).takeAnswer(id, result, failure),
      ),
      messages.on(Channel.Release, (document, number) => of(document).functions.release(number as number)),
      messages.on(Channel.PageLog, (_document, key, level, ...args) => writePageLog(key, level, args)),
      messages.on(Channel.ErrorReport, (_document, json) => forwardPageReport(json)),
      web.handleAppScheme((request) => this.#serveAppScheme(request)),
      new HangWatch(this.#runtime, this.#clock, (stuck) => void this.#recoverStuckWindow(stuck)),
    ].forEach((part) => this.#owned.use(part));
  }

  /**
   * Called without a bridge, this removes the one registered for those window types.
   */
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
  }

  /** A key that no bridge script asks for gets the same answer whether it exists or not. */
  #service(key: string): object {
    if (!BRIDGED_KEYS.has(key)) throw new Error(`unknown service "${key}"`);
    return this.#registry.resolve(service<object>(key));
  }

  /**
   * One document must get the same connection each time: a second one would know neither the
   * numbers handed out nor the calls that wait.
   */
  #connectionOf(document: PageDocument): PageConnection {
    const known = this.#connections.get(document);
    if (known) return known;
    const connection = new PageConnection(document, this.#runtime.messages, this.#clock);
    this.#connections.set(document, connection);
    return connection;
  }

  async #serveAppScheme(request: Request): Promise<Response> {
    const handler = this.#protocolResolvers.get(new URL(request.url).host);
    if (!handler) return new Response('Not found', { status: 404 });
    const response = await handler(request);
    // The headers of a response can be immutable, so a copy is made to carry the new one. It keeps
    // the status and the other headers, such as a 206 with its content-range, and passes the body
    // on unread.
    const withCorsOrigin = new Response(response.body, response);
    withCorsOrigin.headers.set('Access-Control-Allow-Origin', this.#appOrigin);
    return withCorsOrigin;
  }

  async #recoverStuckWindow(stuck: StuckWindow): Promise<void> {
    const { window, windowKey } = stuck;
    const registry = this.#registry;
    // The report questions the live page, so it has to be finished before the window is destroyed.
    await reportStuckWindow(stuck, this.#runtime.app, this.#clock);
    window.destroy();
    // The service may have been disposed while the report was awaited. The window is destroyed
    // even then, but nothing is reopened, and without a key there is nothing to name it by.
    if (!windowKey || this.#owned.disposed) return;
    // An overlay is only announced as stuck, and the listeners decide what follows. A key without
    // a window config counts as an ordinary window and is restored.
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
