/**
 * The text of one named GraphQL operation with its fragments. The two type parameters exist for
 * the compiler only, which is why no GraphQL package is needed at run time.
 */
export type GqlDocument<Data, Variables> = string & {
  readonly __operation?: (variables: Variables) => Data;
};
