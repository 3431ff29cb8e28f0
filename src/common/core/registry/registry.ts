import type { ServiceKey } from '@corvantile/framework/keys';

type KeysOf<Args extends unknown[]> = { [Index in keyof Args]: ServiceKey<Args[Index]> };

/** Every lasting object of the main process, by key. Each is made once, by whoever asks for it first. */
export class Registry {
  readonly #providers = new Map<string, () => unknown>();
  readonly #instances = new Map<string, unknown>();
  /** In the order in which they were made, so collaborators stand before their users. */
  readonly #owned: unknown[] = [];
  readonly #resolving: string[] = [];

  /** The compiler checks the keys against the constructor. */
  add<Service, Args extends unknown[]>(
    key: ServiceKey<Service>,
    Class: new (...args: Args) => NoInfer<Service>,
    ...keys: KeysOf<NoInfer<Args>>
  ): void {
    this.addFactory(key, () => new Class(...(keys.map((needed) => this.resolve(needed)) as Args)));
  }

  /** Adds and makes at once, and gives the class's own type: for services with work to do at the start. */
  make<Service, Made extends Service, Args extends unknown[]>(
    key: ServiceKey<Service>,
    Class: new (...args: Args) => Made,
    ...keys: KeysOf<NoInfer<Args>>
  ): Made {
    this.add<Service, Args>(key, Class, ...keys);
    return this.resolve(key) as Made;
  }

  addFactory<Service>(key: ServiceKey<Service>, create: () => NoInfer<Service>): void {
    this.#provide(key, () => {
      const instance = create();
      this.#owned.push(instance);
      return instance;
    });
  }

  /** The instance stays its maker's to dispose. */
  addInstance<Service>(key: ServiceKey<Service>, instance: NoInfer<Service>): void {
    this.#provide(key, () => instance);
  }

  addAlias<Service>(key: ServiceKey<Service>, target: ServiceKey<NoInfer<Service>>): void {
    this.#provide(key, () => this.resolve(target));
  }

  has(key: string): boolean {
    return this.#providers.has(key);
  }

  resolve<Service>(key: ServiceKey<Service>): Service {
    if (!this.#instances.has(key)) this.#instances.set(key, this.#create(key));
    return this.#instances.get(key) as Service;
  }

  /** Ends what the registry made, newest first. One that fails or stalls is the business of `end`'s guard. */
  async end(guard: (ending: () => Promise<void>) => Promise<void> = (ending) => ending()): Promise<void> {
    while (this.#owned.length > 0) {
      const instance = this.#owned.pop() as Partial<Disposable & AsyncDisposable> | undefined;
      const end = instance?.[Symbol.asyncDispose] ?? instance?.[Symbol.dispose];
      if (end) await guard(async () => end.call(instance));
    }
  }

  #provide(key: string, provider: () => unknown): void {
    if (this.has(key)) throw new Error(`service "${key}" is already registered`);
    this.#providers.set(key, provider);
  }

  #create(key: string): unknown {
    const path = [...this.#resolving, key].join(' -> ');
    const provider = this.#providers.get(key);
    if (!provider) throw new Error(`no service is registered under "${key}" (${path})`);
    if (this.#resolving.includes(key)) throw new Error(`services need each other in a circle: ${path}`);
    this.#resolving.push(key);
    try {
      return provider();
    } finally {
      this.#resolving.pop();
    }
  }
}
