import { removeQueryParamsFromUrl } from './cleaning';
import { getEventMessage, getEventType, getRawTopFrameFile, type ReportEvent } from './event';
import { WINDOWS_USER_PATH_PATTERN } from './patterns';

const MAX_MESSAGE_LENGTH = 200;
export const ANY_UUID = /[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}/gi;

/** Each outermost block in square or curly brackets becomes "…". Brackets in its strings don't count. */
export function collapseBracketedBlocks(text: string): string {
  let collapsed = '';
  let depth = 0;
  let isInString = false;
  for (let index = 0; index < text.length; index++) {
    const char = text.charAt(index);
    if (isInString) {
      if (char === '\\') index++;
      else if (char === '"') isInString = false;
    } else if (char === '[' || char === '{') {
      if (depth++ === 0) collapsed += '…';
    } else if (depth === 0) collapsed += char;
    else if (char === '"') isInString = true;
    else if (char === ']' || char === '}') depth--;
  }
  return collapsed;
}

export function stripVolatilePayloads(text: string): string {
  return collapseBracketedBlocks(text).replace(WINDOWS_USER_PATH_PATTERN, '$1<user>');
}

export function normalizeMessage(text: string): string {
  return text
    .replace(ANY_UUID, 'UUID')
    .replace(/\b\d+\b/g, 'N')
    .slice(0, MAX_MESSAGE_LENGTH);
}

/** The innermost frame's file without what changes from build to build. */
export function getTopFrameFile(event: ReportEvent): string {
  const file = getRawTopFrameFile(event);
  if (!file) return 'unknown';
  return removeQueryParamsFromUrl(file)
    .replace(/\.[0-9a-f]{8,}\./, '.[hash].')
    .replace(/\/\d+\.\[hash\]/, '/[chunk].[hash]');
}

/** The same for one fault on every computer, whatever data it met. */
export function buildFingerprint(event: ReportEvent): string[] {
  return [
    getEventType(event),
    normalizeMessage(stripVolatilePayloads(getEventMessage(event))),
    getTopFrameFile(event),
  ];
}

export function buildFingerprintKey(event: ReportEvent): string {
  return buildFingerprint(event).join('::');
}
