import type { Schema } from '@corvantile/common/utils/schema-validation';
import type { Logger } from '@corvantile/framework/log-levels';

/** `isObjectValid`, with the validator loaded at the first payload: a start without a client does not pay for it. */
export async function checkPayload<Valid>(
  value: unknown,
  schema: Schema,
  logger: Pick<Logger, 'error'>,
): Promise<Valid | null> {
  const { isObjectValid } = await import('@corvantile/common/utils/schema-validation');
  return isObjectValid<Valid>(value, schema, logger);
}
