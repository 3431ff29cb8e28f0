import { type Copy, copyDeep, type FunctionReference, getAllProperties, IPC_ID } from './bridge-value';
import { isIgnored, pageCheckOf, withheldMembersOf } from './markers';
import { isPublished } from './published';

export interface LocalFunction {
  readonly run: (...args: unknown[]) => unknown;
  /** Handed out again and again under one number, so no single holder may release it. */
  readonly lasting: boolean;
}

type Callable = (...args: unknown[]) => unknown;

// One counter a process: a number from an earlier page load never comes to mean another function.
let nextNumber = 0;

/**
 * The functions that this side has handed to one page load, or a page to the main process. Each is held until
 * the other side releases it, and all go with this table.
 */
export class LocalFunctions {
  readonly #byNumber = new Map<number, LocalFunction>();
  readonly #methods = new WeakMap<object, Map<Callable, FunctionReference>>();

  get(number: number): LocalFunction | undefined {
    return this.#byNumber.get(number);
  }

  release(number: number): void {
    if (!this.#byNumber.get(number)?.lasting) this.#byNumber.delete(number);
  }

  /** A deep copy with a reference in place of every function. Ignored objects become absent; published ones stay. */
  replaceFunctions(root: unknown): unknown {
    return copyDeep(
      root,
      (value, copy) => this.#copyWithReferences(value, copy),
      (value) => (isPublished(value) ? value : undefined),
    );
  }

  /** The method record of a service: its functions, and none of its data or accessors. */
  cloneFunctions(service: object): Record<string, FunctionReference> | undefined {
    if (isIgnored(service)) return undefined;
    const withheld = withheldMembersOf(service);
    const methods = getAllProperties(service).flatMap((name) => {
      const member = storedMember(service, name);
      return typeof member === 'function' && !withheld?.has(name)
        ? [[name, this.#method(member as Callable, name, service)] as const]
        : [];
    });
    return Object.fromEntries(methods);
  }

  /** A game bridge: its functions, and the method records of the objects that it holds. */
  cloneMembers(bridge: object): Record<string, unknown> {
    if (isIgnored(bridge)) return {};
    const held = getAllProperties(bridge).flatMap((name) => {
      const member: unknown = Reflect.get(bridge, name);
      const methods = typeof member === 'object' && member ? this.cloneFunctions(member) : undefined;
      return methods ? [[name, methods] as const] : [];
    });
    return { ...this.cloneFunctions(bridge), ...Object.fromEntries(held) };
  }

  #copyWithReferences(value: object, copy: Copy): unknown {
    if (typeof value === 'function') return this.#add(value as Callable, false);
    if (isIgnored(value)) return undefined;
    const withheld = withheldMembersOf(value);
    const members = getAllProperties(value)
      .filter((name) => !withheld?.has(name))
      .map((name) => {
        const member: unknown = Reflect.get(value, name);
        return [
          name,
          typeof member === 'function'
            ? this.#add(checked(member as Callable, name, value), false)
            : copy(member),
        ];
      });
    return Object.fromEntries(members);
  }

  #method(method: Callable, name: string, receiver: object): FunctionReference {
    const known = this.#methods.get(receiver) ?? new Map<Callable, FunctionReference>();
    const reference = known.get(method) ?? this.#add(checked(method, name, receiver), true);
    this.#methods.set(receiver, known.set(method, reference));
    return reference;
  }

  #add(run: Callable, lasting: boolean): FunctionReference {
    this.#byNumber.set(nextNumber, { run, lasting });
    return { [IPC_ID]: nextNumber++ };
  }
}

/** A member as its object runs it, after the check that pages have to pass. */
function checked(method: Callable, name: string, receiver: object): Callable {
  const run = method.bind(receiver);
  const check = pageCheckOf(receiver, name);
  if (!check) return run;
  return (...args) => {
    check(...args);
    return run(...args);
  };
}

/** Reads a member without running an accessor. */
function storedMember(object: object | null, name: string): unknown {
  if (!object) return undefined;
  const descriptor = Object.getOwnPropertyDescriptor(object, name);
  return descriptor ? descriptor.value : storedMember(Object.getPrototypeOf(object) as object | null, name);
}
