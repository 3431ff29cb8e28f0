// Short words for JSON schemas. The game adds members with every patch, so no record is closed. It also drops some, so
// only what tells who is who is required.

type Members = Record<string, object>;

export const boolean = { type: 'boolean' };
export const integer = { type: 'integer' };
export const number = { type: 'number' };
export const string = { type: 'string' };
export const oneOf = (values: string[]) => ({ enum: values });
export const listOf = (items: object) => ({ type: 'array', items });
/** For a dispensable member: what stands in its place where the game tells none. */
export const or = (fallback: unknown, schema: object) => ({ ...schema, default: fallback });
export const record = (required: Members, dispensable: Members = {}) => ({
  type: 'object',
  required: Object.keys(required),
  properties: required,
  dispensable,
});
