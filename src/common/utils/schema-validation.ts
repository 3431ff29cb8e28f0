import type { Logger } from '@corvantile/framework/log-levels';
import { Ajv, type SchemaObject, type ValidateFunction } from 'ajv';

export type Schema = SchemaObject & { $id: string };

const schemaCacheMap = new Map<string, ValidateFunction>();
let engine: Ajv | undefined;

/** Compiled once per `$id`. */
export function getValidator(schema: Schema): ValidateFunction {
  engine ??= new Ajv();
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
