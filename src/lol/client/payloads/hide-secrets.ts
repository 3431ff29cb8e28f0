import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { createLogger, type Logger } from '@corvantile/framework/log-levels';

const SECRET_NAME = /password|token|jwt/i;
const SECRET_IN_TEXT = /("\w*(?:password|token|jwt)\w*"\s*:\s*)"(?:[^"\\]|\\.)*"?/gi;
const HIDDEN = '***';

/**
 * For lines that quote the client. Its records hold secrets beside what the app reads: a champion select has the
 * password of its chat room, a custom game that of its lobby, and a broken frame may hold anything.
 */
export function hidingSecrets(logger: Logger): Logger {
  return createLogger(
    (level) =>
      (...args) =>
        logger[level](...args.map(withoutSecrets)),
  );
}

function withoutSecrets(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(SECRET_IN_TEXT, `$1"${HIDDEN}"`);
  if (Array.isArray(value)) return value.map(withoutSecrets);
  if (!isPlainRecord(value) || value instanceof Error) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, member]) => [
      name,
      SECRET_NAME.test(name) ? HIDDEN : withoutSecrets(member),
    ]),
  );
}
