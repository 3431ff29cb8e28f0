import type { Logger } from '@corvantile/framework/log-levels';
import { Ajv, type FuncKeywordDefinition, type SchemaObject, type ValidateFunction } from 'ajv';

export type Schema = SchemaObject & { $id: string };

const schemaCacheMap = new Map<string, ValidateFunction>();
let engine: Ajv | undefined;

/**
 * What a record can do without, by name: a member that is missing or unfit is replaced by the `default` of its schema,
 * or left out, and never costs the record.
 */
const dispensable: FuncKeywordDefinition = {
  keyword: 'dispensable',
  type: 'object',
  modifying: true,
  compile(members: Record<string, SchemaObject>, _, { self }) {
    const checks = Object.entries(members).map(
      ([name, schema]) => [name, self.compile(schema), schema.default as unknown] as const,
    );
    return (value: Record<string, unknown>) => {
      for (const [name, isFit, fallback] of checks) {
        if (isFit(value[name])) continue;
        if (fallback === undefined) delete value[name];
        else value[name] = structuredClone(fallback);
      }
      return true;
    };
  },
};

/** Compiled once per `$id`. */
export function getValidator(schema: Schema): ValidateFunction {
  engine ??= new Ajv({ keywords: [dispensable] });
  const validator = schemaCacheMap.get(schema.$id) ?? engine.compile(schema);
  schemaCacheMap.set(schema.$id, validator);
  return validator;
}

/** The value itself when it satisfies the schema; else null, and the reasons in the caller's log. */
export function isObjectValid<Valid>(
  value: unknown,
  schema: Schema,
  logger: Pick<Logger, 'error'>,
): Valid | null {
  if (!value) return null;
  const validate = getValidator(schema);
  if (validate(value)) return value as Valid;
  logger.error(`Schema id = ${schema.$id}`, value, validate.errors);
  return null;
}
