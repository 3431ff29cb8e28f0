/** A contract as a page sees it: only its operations, each answering later. */
export type Remote<Contract> = {
  [
    Name in keyof Contract as Contract[Name] extends (...args: never) => unknown ? Name : never
  ]: Contract[Name] extends (...args: infer Args) => infer Result
    ? (...args: Args) => Promise<Awaited<Result>>
    : never;
};
