import {
  getEventMessage,
  getEventType,
  getFirstException,
  getFrames,
  getRawTopFrameFile,
  type ReportEvent,
} from './event';
import {
  EXPECTED_ERROR_PATTERNS,
  FIRST_PARTY_URL_PATTERNS,
  INJECTED_SCRIPT_FRAME_PATTERN,
  matchesAny,
  NETWORK_NOISE_ERROR_TYPES,
  NETWORK_NOISE_PATTERNS,
  NOISY_CONSOLE_BREADCRUMB_PATTERNS,
  NON_ERROR_REJECTION_PATTERN,
  REJECTION_WITH_MESSAGE_PATTERN,
  THIRD_PARTY_NOISE_PATTERNS,
} from './patterns';

/** No stack, and a message that tells nothing: empty, a minified name or a rejection without a reason. */
export function isOpaqueNoise(event: ReportEvent): boolean {
  if (getFrames(event).length > 0) return false;
  const message = getEventMessage(event).trim();
  if (NON_ERROR_REJECTION_PATTERN.test(message)) return !REJECTION_WITH_MESSAGE_PATTERN.test(message);
  return /^\S{0,3}$/.test(message);
}

export function isExpectedError(message: string): boolean {
  return matchesAny(EXPECTED_ERROR_PATTERNS, message);
}

export function isThirdPartyNoise(message: string): boolean {
  return matchesAny(THIRD_PARTY_NOISE_PATTERNS, message);
}

export function isInjectedScriptNoise(event: ReportEvent): boolean {
  return INJECTED_SCRIPT_FRAME_PATTERN.test(getRawTopFrameFile(event));
}

/** The client wraps every listener of a page, so a foreign one fails with a frame of ours below its own. */
export function isThirdPartyListenerNoise(event: ReportEvent): boolean {
  return (
    getFirstException(event)?.mechanism?.type === 'instrument' &&
    getFrames(event).length >= 2 &&
    !getRawTopFrameFile(event).includes('://')
  );
}

export function isNetworkNoise(event: ReportEvent, message: string): boolean {
  return (
    NETWORK_NOISE_ERROR_TYPES.includes(getEventType(event)) || matchesAny(NETWORK_NOISE_PATTERNS, message)
  );
}

export function isFirstPartyUrl(url: string): boolean {
  return matchesAny(FIRST_PARTY_URL_PATTERNS, url);
}

export function isNoisyConsoleBreadcrumb(text: string): boolean {
  return matchesAny(NOISY_CONSOLE_BREADCRUMB_PATTERNS, text);
}
