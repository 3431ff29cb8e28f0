/*
 * Holds the patterns by which the filters recognise noise, own addresses and user paths. The lists
 * of patterns are meant for matchesAny, where one hit is enough, while single patterns can be
 * tested or used for replacing directly.
 */
import { DEPLOYMENT } from '../../consts/deployment';
import { escapeRegExp } from '../regexp';

export const EXPECTED_ERROR_PATTERNS: readonly RegExp[] = [
  /ResizeObserver loop limit exceeded/i,
  /ResizeObserver loop completed with undelivered notifications/i,
  /^Non-Error promise rejection/i,
  /The I\/O read operation failed/i,
  /Connection to Indexed Database server lost/i,
  /does not support WebGL/i,
];

/**
 * Browsers word a failed request differently, such as "Failed to fetch" in Chromium and "Load
 * failed" in Safari, so each wording needs its own entry.
 */
export const NETWORK_NOISE_PATTERNS: readonly RegExp[] = [
  /NetworkError/i,
  /Failed to fetch/i,
  /Load failed/i,
  /ERR_NETWORK/i,
  /ERR_INTERNET_DISCONNECTED/i,
];

/**
 * Compared with the exception's type as a whole and by exact case, not searched for in the
 * message.
 */
export const NETWORK_NOISE_ERROR_TYPES: readonly string[] = ['AbortError', 'TimeoutError'];

/** What browser extensions, advertisements and embedded frames cause. */
export const THIRD_PARTY_NOISE_PATTERNS: readonly RegExp[] = [
  /Failed to execute 'removeChild' on 'Node'/i,
  /Failed to execute 'insertBefore' on 'Node'/i,
  /The object can ?not be found here/i,
  /An invalid or illegal string was specified/i,
  /WKWebView API client did not respond to this postMessage/i,
  /the execution context does not exist/i,
  /GraphQL Error \(Code: 403\)/i,
  /Failed to read a named property '.+' from 'Window'/i,
  /Blocked a frame with origin/i,
  /Cannot read properties of null \(reading 'document'\)/i,
  /null is not an object \(evaluating '(?:window\.)?top\.document'\)/i,
  /can't access property "document", \w+ is null/i,
  /runtime\.sendMessage/i,
  /XMLHttpRequest is not a constructor/i,
  /Invalid state transition request/i,
  /secureSignalProviders/i,
  /Failed to load Stripe\.js/i,
];

/** Advertising scripts. */
export const NOISY_CONSOLE_BREADCRUMB_PATTERNS: readonly RegExp[] = [
  /Prebid/i,
  /nitropay/i,
  /NitroAds/i,
  /aiptag/i,
  /googletag/i,
  /gpt\.js/i,
];

export const FIRST_PARTY_URL_PATTERNS: readonly RegExp[] = [
  new RegExp(`^https?://(?:[a-z0-9-]+\\.)*${escapeRegExp(DEPLOYMENT.FIRST_PARTY_DOMAIN)}`),
];

export const ELECTRON_FRAME_URL_PATTERN = /^(?:file|app):\/\//i;

/** The origins whose errors the app's own pages report. */
export const ELECTRON_ALLOW_URL_PATTERNS: readonly RegExp[] = [
  ...FIRST_PARTY_URL_PATTERNS,
  ELECTRON_FRAME_URL_PATTERN,
];

export const INJECTED_SCRIPT_FRAME_PATTERN = /(?:>|%3E)(?:\s|%20)*injectedScript$/i;
export const NON_ERROR_REJECTION_PATTERN = /captured as promise rejection/i;
/**
 * Rescues a rejection that the pattern above would condemn: at least one character between the
 * quotes counts as a reason, and the s flag lets it span lines.
 */
export const REJECTION_WITH_MESSAGE_PATTERN = /captured as promise rejection with message [`'"].+[`'"]/is;
/**
 * The first group keeps the part before the name, so in C:\Users\ann\app.js only ann is replaced.
 * The g flag covers repeated paths.
 */
export const WINDOWS_USER_PATH_PATTERN = /([A-Za-z]:\\Users\\)[^\\"\s]+/g;

/**
 * Patterns given here must not carry the g flag, since test would then resume from the previous
 * match's end and could miss a hit.
 */
export function matchesAny(patterns: readonly RegExp[], text: string): boolean {
  return patterns.some((pattern) => pattern.test(text));
}
