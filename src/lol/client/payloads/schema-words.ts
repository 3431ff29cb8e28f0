// Short words for JSON schemas. The game adds members with every patch, so no record is closed.

type Members = Record<string, object>;

export const boolean = { type: 'boolean' };
export const integer = { type: 'integer' };
export const number = { type: 'number' };
export const string = { type: 'string' };
export const oneOf = (values: string[]) => ({ enum: values });
export const listOf = (items: object) => ({ type: 'array', items });
export const record = (required: Members, optional: Members = {}) => ({
  type: 'object',
  required: Object.keys(required),
  properties: { ...required, ...optional },
});
