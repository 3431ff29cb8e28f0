type AnyFunction = (...args: never) => unknown;
/** What crosses the bridge without being looked into. */
type Whole =
  | string
  | number
  | boolean
  | bigint
  | null
  | undefined
  | void
  | Date
  | ArrayBuffer
  | ArrayBufferView;

/**
 * A contract as a page sees it: its operations, each answering later, and the operations of the services
 * that it holds. Data members do not cross.
 */
export type Remote<Contract> = Operations<Contract> & {
  readonly [Name in keyof Contract as ServiceName<Contract, Name>]: Operations<Contract[Name]>;
};

/**
 * A value as a page must expect it. The result of a call arrives without its null members, at every depth,
 * while an event keeps them: this type holds for both. It changes nothing about a record whose nullable
 * members are declared as `member?: Value | null`.
 */
export type Received<Value> = Value extends Whole
  ? Value
  : Value extends AnyFunction
    ? Operation<Value>
    : Value extends ReadonlyMap<infer Key, infer Item>
      ? Map<Key, Received<Item>>
      : Value extends ReadonlySet<infer Item>
        ? Set<Received<Item>>
        : Value extends readonly unknown[]
          ? { [Index in keyof Value]: Received<Value[Index]> }
          : Value extends object
            ? ReceivedRecord<Value>
            : Value;

type ReceivedRecord<Members> = {
  [Name in keyof Members as null extends Members[Name] ? never : Name]: Received<Members[Name]>;
} & {
  [Name in keyof Members as null extends Members[Name] ? Name : never]?: Received<Members[Name]>;
};

type Operation<Code> = Code extends (...args: infer Args) => infer Result
  ? (...args: Args) => Promise<Received<Awaited<Result>>>
  : never;

type Operations<Service> = {
  [Name in keyof Service as Service[Name] extends AnyFunction ? Name : never]: Operation<Service[Name]>;
};

type ServiceName<Contract, Name extends keyof Contract> = Contract[Name] extends
  | Whole
  | AnyFunction
  | readonly unknown[]
  ? never
  : [keyof Operations<Contract[Name]>] extends [never]
    ? never
    : Name;
