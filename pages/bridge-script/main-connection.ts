/*
 * Carries calls in both directions between a page and the main process, where arguments and
 * results may hold functions. Functions that the page sends out are kept in `#functions` under a
 * number, which the main process names to run or release them. Functions that come in are restored
 * by `#mainFunctions`, and calling one leads to `#callMain`.
 */
import { Channel } from '@corvantile/framework/bridge/channels';
import { LocalFunctions } from '@corvantile/framework/bridge/local-functions';
import { RemoteFunctions } from '@corvantile/framework/bridge/remote-functions';
import type { PageRuntime } from '@corvantile/platform-page/page-runtime.types';

/** The page's end of the calls to and from the main process. */
export class MainConnection {
  readonly #functions = new LocalFunctions();
  /**
   * These arrows read `#runtime` only when called, which is why the object can be built before the
   * constructor has set that field.
   */
  readonly #mainFunctions = new RemoteFunctions({
    call: (number, args) => this.#callMain(number, args),
    release: (number) => this.#runtime.send(Channel.Release, number),
    dropsEmptyMembers: true,
  });
  readonly #runtime: PageRuntime;

  constructor(runtime: PageRuntime, onFailure: (reason: unknown) => void) {
    this.#runtime = runtime;
    runtime.on(Channel.Release, (number) => this.#functions.release(number as number));
    runtime.on(Channel.WindowCall, (number, requestId, ...args) => {
      this.#serveCall(number as number, requestId, args).catch(onFailure);
    });
  }

  /** The methods of a service of the main process. The page stands still until they arrive. */
  resolve<Service>(key: string): Service {
    try {
      return this.#mainFunctions.restoreFunctions(
        this.#runtime.sendSync(Channel.ServiceRequest, key),
      ) as Service;
    } catch (cause) {
      throw new Error(`unable serialize return value for ${key}`, { cause });
    }
  }

  resolveGameBridge(game: string | null, windowType: string | undefined): object {
    return this.#mainFunctions.restoreFunctions(
      this.#runtime.sendSync(Channel.GameBridgeRequest, game, windowType),
    ) as object;
  }

  /**
   * The request is awaited before `#restore` is entered, so a rejected call keeps its own error
   * and only a failed restoration gets this message.
   */
  async #callMain(number: number, args: unknown[]): Promise<unknown> {
    return this.#restore(await this.#request(number, args), 'Unable to restore result from main process');
  }

  /** Most arguments are plain data and skip the walk. A failure of the call itself comes later, as a rejection. */
  #request(number: number, args: unknown[]): Promise<unknown> {
    // The promise is returned without `await`, so a rejection passes this `catch` by and the call
    // is not sent twice.
    try {
      return this.#runtime.invoke(Channel.CallRequest, number, ...args);
    } catch {
      return this.#runtime.invoke(
        Channel.CallRequest,
        number,
        ...(this.#functions.replaceFunctions(args) as unknown[]),
      );
    }
  }

  async #serveCall(number: number, requestId: unknown, args: unknown[]): Promise<void> {
    const code = this.#functions.get(number);
    if (!code) {
      // An unknown number is answered with an error text in the fourth place, so the caller is not
      // left waiting.
      return this.#runtime.send(
        Channel.CallAnswer,
        requestId,
        undefined,
        `no code for ${number} in window proc, name:unknown`,
      );
    }
    const restored = this.#restore(
      args,
      'Unable to restore arguments for call to renderer process',
    ) as unknown[];
    // The result may hold functions as well, so these get their numbers before the answer leaves.
    this.#runtime.send(
      Channel.CallAnswer,
      requestId,
      this.#functions.replaceFunctions(await code.run(...restored)),
    );
  }

  #restore(value: unknown, failure: string): unknown {
    try {
      return this.#mainFunctions.restoreFunctions(value);
    } catch (cause) {
      throw new Error(failure, { cause });
    }
  }
}
