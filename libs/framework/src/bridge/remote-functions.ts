import { type Copy, copyDeep, IPC_ID, isFunctionReference } from './bridge-value';

export interface RemoteSide {
  call(number: number, args: unknown[]): Promise<unknown>;
  /** Nobody here can call that function any more. */
  release(number: number): void;
  /** Pages get records without their null and absent members. */
  dropsEmptyMembers: boolean;
}

/** Turns the other side's references back into functions. */
export class RemoteFunctions {
  readonly #side: RemoteSide;
  readonly #restoredRecords = new WeakMap<object, unknown>();
  readonly #collected: FinalizationRegistry<number>;

  constructor(side: RemoteSide) {
    this.#side = side;
    this.#collected = new FinalizationRegistry((number) => side.release(number));
  }

  restoreFunctions(root: unknown): unknown {
    return typeof root === 'object' && root ? (this.#restoredRecord(root) ?? this.#restore(root)) : root;
  }

  #restore(root: object): unknown {
    // One function for each number: of two, the first to be collected would release the other's number too.
    let restored: Map<number, unknown> | undefined;
    const restore = (value: object, copy: Copy) => {
      if (isFunctionReference(value)) {
        const number = value[IPC_ID];
        restored ??= new Map();
        if (!restored.has(number)) restored.set(number, this.#remoteFunction(number));
        return restored.get(number);
      }
      const members = Object.entries(value).map(([name, member]) => [name, copy(member)] as const);
      return Object.fromEntries(
        this.#side.dropsEmptyMembers ? members.filter(([, member]) => member != null) : members,
      );
    };
    return copyDeep(root, restore, (value) => (value === root ? undefined : this.#restoredRecord(value)));
  }

  /** A published record arrives frozen, as the same object each time. So does what is made of it. */
  #restoredRecord(value: object): unknown {
    if (!Object.isFrozen(value)) return undefined;
    if (!this.#restoredRecords.has(value))
      this.#restoredRecords.set(value, Object.freeze(this.#restore(value)));
    return this.#restoredRecords.get(value);
  }

  #remoteFunction(number: number): (...args: unknown[]) => Promise<unknown> {
    const remote = (...args: unknown[]) => this.#side.call(number, args);
    this.#collected.register(remote, number);
    return remote;
  }
}
