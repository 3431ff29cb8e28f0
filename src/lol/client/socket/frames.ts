// The client's socket speaks WAMP 1: every frame is a JSON list that begins with an operation code.
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { parseJson } from '@corvantile/framework/text/json';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { isLcuEvent, type LcuEvent } from '../payloads/lcu-event';

/** An operation code. */
export const SUBSCRIBE = 5;

/** The topic of every change of a resource. */
export const ALL_CHANGES = 'OnJsonApiEvent';

const URI_AT_THE_END = /,"uri":"([^"\\]*)"\}\]$/;
const LONGEST_ENDING = 256;

/** The event in a frame, or null when the frame is about something else. Throws when it is broken. */
export function readLcuEvent(text: string): LcuEvent | null {
  // The client reports everything it knows, at times megabytes a frame, and names the resource last.
  const namedUri = URI_AT_THE_END.exec(text.slice(-LONGEST_ENDING))?.[1];
  if (namedUri !== undefined && !isStrEnumValue(LcuUri, namedUri)) return null;

  const frame = parseJson(text);
  const [, topic, payload]: unknown[] = Array.isArray(frame) ? frame : [];
  if (typeof topic !== 'string') throw new Error('the frame has no topic');
  if (!topic.includes(ALL_CHANGES)) return null;
  if (!isRecord(payload)) throw new Error('the payload is no record');
  return isLcuEvent(payload) ? { uri: payload.uri, data: payload.data } : null;
}
